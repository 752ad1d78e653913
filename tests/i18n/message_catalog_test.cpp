#include "i18n/message_catalog.h"
#include "tests/i18n/catalogs.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(MessageCatalog, FindsEveryTextInEitherByteOrder) {
    Translations texts;
    for (const char* text : {"Close", "", "Größe", "Open"}) {
        texts[text] = QByteArray("<") + text + '>';
        for (const bool is_big_endian : {false, true}) {
            const QByteArray file = CatalogFile(texts, is_big_endian);
            EXPECT_EQ(file.front(), is_big_endian ? '\x95' : '\xDE');
            const MessageCatalog catalog(file, {});
            for (const auto& [original, translation] : texts)
                EXPECT_EQ(catalog.Find(original), translation);
            for (const char* missing : {"A", "Closed", "Ope", "Z"})
                EXPECT_FALSE(catalog.Find(missing));
        }
    }
}

TEST(MessageCatalog, RefusesWhatIsCutOffOrPointsElsewhere) {
    const Translations texts = {{"Close", "Schließen"}, {"Open", "Öffnen"}};
    const QByteArray file = CatalogFile(texts);
    const MessageCatalog without_last_zero(file.chopped(1), {});
    EXPECT_EQ(without_last_zero.Find("Open"), texts.at("Open"));
    for (qsizetype size = 0; size < file.size() - 1; ++size)
        EXPECT_THROW(MessageCatalog(QByteArray(file.constData(), size), {}), ECatalogError) << size;
    for (const qsizetype number : {0, 8, 12, 16, 28, 32, 44, 48}) {  // magic, count, tables, lengths, offsets
        QByteArray damaged = file;
        damaged.replace(number, 4, "\xFF\xFF\xFF\xFF");
        EXPECT_THROW(MessageCatalog(damaged, {}), ECatalogError) << number;
    }
}

}  // namespace

}  // namespace kwv
