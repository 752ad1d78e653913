#include "platform/drawing/font.h"

#include "platform/drawing/line_breaks.h"
#include "platform/values/rounding.h"

#include <QGuiApplication>
#include <QPointer>
#include <unordered_map>

namespace kwv {

namespace {

// The family of the application's font. Every cell makes a font, and asking Qt takes a lock and a copy each time.
class ApplicationFamily : public QObject {
public:
    ApplicationFamily() : QObject(qGuiApp) { qGuiApp->installEventFilter(this); }

    QString Name = QGuiApplication::font().family();

protected:
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::ApplicationFontChange)
            Name = QGuiApplication::font().family();
        return false;
    }
};

struct MadeFont {
    QFont Font;
    QFont Unshaped = WithoutShaping(Font);
    QFontMetrics Metrics{Font}, UnshapedMetrics{Unshaped};
    int Height = Metrics.height();  // every layout asks for it, and Qt takes a lock each time

    static QFont WithoutShaping(QFont font) {
        font.setStyleStrategy(QFont::StyleStrategy(font.styleStrategy() | QFont::PreferNoShaping));
        font.setLetterSpacing(QFont::PercentageSpacing, 0);  // none set
        return font;
    }
};

QFont WithPixels(const TFont& font, int pixels) {
    QFont made(font.Name);
    made.setPixelSize(std::max(1, pixels));
    made.setBold(font.Style.Bold);
    made.setItalic(font.Style.Italic);
    made.setUnderline(font.Style.Underline);
    made.setStrikeOut(font.Style.StrikeOut);
    // Every letter takes whole pixels and the same ones wherever it stands, so that widths add up.
    made.setHintingPreference(QFont::PreferFullHinting);
    made.setStyleStrategy(QFont::NoSubpixelAntialias);
    made.setKerning(false);
    // As soon as a spacing is set, even the usual one, Qt joins only those letters that must be.
    made.setLetterSpacing(QFont::PercentageSpacing, 100);
    return made;
}

// Damaged files ask for any height.
MadeFont Make(const TFont& font) {
    constexpr int Highest = 2000;
    const int height = std::clamp(font.Height, -Highest, Highest);
    if (height <= 0)
        return {WithPixels(font, -height)};
    int pixels = height;
    while (pixels > 1 && QFontMetrics(WithPixels(font, pixels)).height() > height)
        --pixels;
    return {WithPixels(font, pixels)};
}

const MadeFont& Made(const TFont& font) {
    struct Key {
        QString Name;
        int Height;
        TFontStyle Style;
        bool operator==(const Key&) const = default;
    };
    const auto hash = [](const Key& key) {
        return qHashMulti(0, key.Name, key.Height, key.Style.Bold, key.Style.Italic, key.Style.Underline,
                          key.Style.StrikeOut);
    };
    static std::unordered_map<Key, MadeFont, decltype(hash)> fonts(16, hash);
    // Mostly it is the same as the last time.
    static const decltype(fonts)::value_type* last = nullptr;
    if (!last || last->first.Height != font.Height || last->first.Style != font.Style ||
        last->first.Name != font.Name) {
        const Key key{font.Name, font.Height, font.Style};
        const auto found = fonts.find(key);
        last = &*(found != fonts.end() ? found : fonts.emplace(key, Make(font)).first);
    }
    return last->second;
}

}  // namespace

QString TFont::DefaultName() {
    static QPointer<ApplicationFamily> family;  // belongs to the application
    if (!family && qGuiApp)
        family = new ApplicationFamily;
    return family ? family->Name : QGuiApplication::font().family();
}

int TFont::Size() const { return -MulDiv(Height, 72, 96); }
void TFont::SetSize(int points) { Height = -MulDiv(points, 96, 72); }

const QFont& ToQt(const TFont& font) { return Made(font).Font; }
const QFontMetrics& MetricsOf(const TFont& font) { return Made(font).Metrics; }

const QFont& ToQt(const TFont& font, QStringView text) {
    return NeedsShaping(text) ? Made(font).Font : Made(font).Unshaped;
}

const QFontMetrics& MetricsOf(const TFont& font, QStringView text) {
    return NeedsShaping(text) ? Made(font).Metrics : Made(font).UnshapedMetrics;
}

int FontHeight(const TFont& font) { return Made(font).Height; }

}  // namespace kwv
