#include "imaging/gif/gif_comment.h"

#include "platform/values/code_page.h"

namespace kwv {

namespace {

constexpr char Utf8Mark[] = "\xEF\xBB\xBF";
constexpr int FullBlock = 255;

QString TextOf(const QByteArray& bytes) {
    return bytes.startsWith(Utf8Mark) ? QString::fromUtf8(bytes.mid(3)) : FromCodePage(bytes);
}

}  // namespace

QStringList LinesOfBlocks(const QByteArrayList& blocks) {
    QStringList lines;
    QByteArray line;
    for (const QByteArray& block : blocks) {
        line += block;
        if (block.size() == FullBlock && &block != &blocks.last())
            continue;
        lines.append(TextOf(line));
        line.clear();
    }
    return lines;
}

QByteArrayList BlocksOfLines(const QStringList& lines) {
    QByteArrayList blocks;
    for (const QString& line : lines) {
        QByteArray bytes = ToCodePage(line).value_or(QByteArray(Utf8Mark) + line.toUtf8());
        if (!bytes.isEmpty() && bytes.size() % FullBlock == 0 && &line != &lines.last())
            bytes += ' ';  // or the next line would go on with this one
        for (qsizetype at = 0; at < bytes.size(); at += FullBlock)
            blocks.append(bytes.mid(at, FullBlock));
    }
    return blocks;
}

}  // namespace kwv
