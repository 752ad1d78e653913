#include "platform/drawing/run_places.h"

#include "platform/drawing/letters.h"
#include "platform/drawing/run_parts.h"

#include <QTextLayout>

namespace kwv {

namespace {

// Beside a combining mark, and where the direction turns, Qt answers a place from which a few steps lead to the
// nearest.
int NearestPlace(const QTextLayout& layout, int x) {
    constexpr int Reach = 3;
    const QTextLine line = layout.lineAt(0);
    const auto distance = [&](int place) { return std::abs(line.cursorToX(place) - x); };
    int nearest = line.xToCursor(x);
    for (int found : {nearest, line.xToCursor(x - 1, QTextLine::CursorOnCharacter),
                      line.xToCursor(x + 1, QTextLine::CursorOnCharacter)}) {
        for (int from = -1; from != found;) {
            from = found;
            for (int place = std::max(from - Reach, 0); place <= from + Reach; ++place)
                if (layout.isValidCursorPosition(place) && distance(place) < distance(found))
                    found = place;
        }
        if (distance(found) < distance(nearest))
            nearest = found;
    }
    return nearest;
}

}  // namespace

RunPlaces::RunPlaces(const TFont& font, QStringView run, const RunRules& rules) : font_(font), rules_(rules) {
    if (rules.Reading == Reading::OfItself)
        rules_.Reading = ReadingOf(run);
    const auto add = [&](int left, QStringView part) {
        parts_.push_back({int(part.data() - run.data()), int(part.size()), left, AsRead(part, rules_.Reading)});
    };
    if (rules.ExpandTabs && run.contains(u'\t'))
        VisitTabbed(font, run, rules.From, 0, [&](int at, QStringView part) { add(at - rules.From, part); });
    else if (rules.Extra > 0 && !NeedsShaping(AsRead(run, rules_.Reading)))
        VisitSpaced(font, run, rules.Extra, add);
    else
        add(0, run);
}

RunPlaces::~RunPlaces() = default;

// Whether each letter is as wide as it is alone. Then measuring is enough.
bool RunPlaces::IsPlain(const Part& part) const { return FontLetters::Of(font_).Width(part.Text).has_value(); }

int RunPlaces::XIn(const Part& part, int position) const {
    if (IsPlain(part))
        return part.Left + RunWidth(font_, QStringView(part.Text).first(position));
    return part.Left + qRound(LayoutOf(part).lineAt(0).cursorToX(part.Mark() + position));
}

int RunPlaces::XOf(int position) const {
    const Part& part = std::ranges::upper_bound(parts_, position, {}, &Part::Start)[-1];
    return XIn(part, std::min(position - part.Start, part.Length));
}

int RunPlaces::PositionAt(int x) const {
    const auto next = std::upper_bound(parts_.begin() + 1, parts_.end(), x,
                                       [](int place, const Part& part) { return place < part.Left; });
    const Part& part = next[-1];
    const int nearest = part.Length == 0 ? 0 : std::max(0, NearestPlace(LayoutOf(part), x - part.Left) - part.Mark());
    if (next != parts_.end() && next->Left - x < std::abs(x - XIn(part, nearest)))
        return next->Start;
    return part.Start + nearest;
}

std::vector<RunPlaces::Stretch> RunPlaces::StretchesOf(int from, int to) const {
    std::vector<Stretch> found;
    for (auto part = parts_.begin(); part != parts_.end(); ++part) {
        const int first = std::max(from - part->Start, 0), last = std::min(to - part->Start, part->Length);
        if (first < last)
            AddStretches(*part, first, last, found);
        // The tab behind it, or what its blank has grown.
        if (const auto next = part + 1; next != parts_.end() && from < next->Start && next->Start <= to)
            found.push_back({part->Left + RunWidth(font_, part->Text), next->Left});
    }
    std::ranges::sort(found, {}, &Stretch::Left);
    std::vector<Stretch> joined;
    for (const Stretch stretch : found)
        if (!joined.empty() && stretch.Left <= joined.back().Right)
            joined.back().Right = std::max(joined.back().Right, stretch.Right);
        else
            joined.push_back(stretch);
    return joined;
}

// Qt tells what characters take up that are all read from one side. A text of both directions is halved until it has
// no other.
void RunPlaces::AddStretches(const Part& part, int from, int to, std::vector<Stretch>& stretches) const {
    if (IsPlain(part)) {
        stretches.push_back({XIn(part, from), XIn(part, to)});
        return;
    }
    const QTextLine line = LayoutOf(part).lineAt(0);
    bool from_left = false, from_right = false;
    const QList<QGlyphRun> runs = line.glyphRuns(part.Mark() + from, to - from);
    for (const QGlyphRun& glyphs : runs)
        (glyphs.isRightToLeft() ? from_right : from_left) = true;
    if (from_left && from_right && to - from > 1) {
        const int middle = std::midpoint(from, to);
        AddStretches(part, from, middle, stretches);
        AddStretches(part, middle, to, stretches);
    } else if (from_right && part.Text.isRightToLeft()) {
        // Of half a ligature Qt knows the width alone; the caret's place in it is right.
        stretches.push_back({XIn(part, to), XIn(part, from)});
    } else {
        // A number behind a word that is read from the right stands before it, what follows behind it.
        for (const QGlyphRun& glyphs : runs) {
            const QRectF taken = glyphs.boundingRect();
            stretches.push_back({part.Left + qRound(taken.left()), part.Left + qRound(taken.right())});
        }
    }
}

const QTextLayout& RunPlaces::LayoutOf(const Part& part) const {
    if (laid_out_ == &part)
        return *layout_;
    QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
    option.setTextDirection(Qt::LayoutDirectionAuto);  // as in a painter
    option.setWrapMode(QTextOption::NoWrap);
    // Qt would begin a new line at this one; the other has no width either.
    QString text = part.Text;
    text.replace(QChar::LineSeparator, QChar::ParagraphSeparator);
    const bool has_wider_blanks = rules_.Extra > 0 && parts_.size() == 1;
    layout_ = std::make_unique<QTextLayout>(
        text, has_wider_blanks ? WithWiderBlanks(font_, text, rules_.Extra) : ToQt(font_, text));
    layout_->setTextOption(option);
    layout_->setCacheEnabled(true);  // or the text is shaped once more for the first question
    layout_->beginLayout();
    layout_->createLine();
    layout_->endLayout();
    laid_out_ = &part;
    return *layout_;
}

}  // namespace kwv
