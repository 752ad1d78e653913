#include "library/editors/set/dates/time_edit.h"

#include "library/foundation/containers/container_published.h"
#include "platform/values/dates.h"
#include "platform/windows/dialogs.h"

#include <QRegularExpression>

namespace kwv {

const ClassInfo& TqvCustomTimeEdit::Info() {
    static const ClassInfo info("TqvCustomTimeEdit", &TqvCustomSpinEdit::Info());
    return info;
}

const ClassInfo& TqvTimeEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvTimeEdit>("TqvTimeEdit", TqvCustomTimeEdit::Info())
                                      .Field("BeepOnEnter", &TqvTimeEdit::BeepOnEnter, true)
                                      .Property("Time", &TqvTimeEdit::Time, &TqvTimeEdit::SetTime)
                                      .Stored(&TqvTimeEdit::IsTimeStored);
    return info;
}

void TqvCustomTimeEdit::Initialize() {
    TqvCustomSpinEdit::Initialize();
    TControl::Style.SetCaption = false;
}

// When the parts have other places now, the caret leaves the one that it was in.
void TqvCustomTimeEdit::ApplyPropertiesChange() {
    const QString before = ComposeDisplayText();
    TqvCustomSpinEdit::ApplyPropertiesChange();
    if (const QString text = ComposeDisplayText(); text != before)
        SetSelStart(int(text.size()));
}

// --- the value

TDateTime TqvCustomTimeEdit::Time() const {
    return TimeOf(ActiveProperties().TryToTime(Focused() ? GetEditingValue() : EditValue()).value_or(0));
}

void TqvCustomTimeEdit::SetTime(TDateTime value) { ChangeEditValue(OnKeptDate(TimeOf(value))); }

Variant TqvCustomTimeEdit::OnKeptDate(TDateTime time) const {
    return DateValue{DayWithTime(DateOf(ActiveProperties().TryToTime(EditValue()).value_or(0)), time)};
}

// The text of the present value stands for all of it, also for seconds that don't show.
Variant TqvCustomTimeEdit::ValueOfText(const QString& text) const {
    const std::optional<TDateTime> present = ActiveProperties().TryToTime(EditValue());
    if (present && ActiveProperties().Layout().TextOf(*present) == text.trimmed())
        return OnKeptDate(TimeOf(*present));
    return OnKeptDate(double(ActiveProperties().Layout().SecondsIn(text)) / SecondsPerDay);
}

Variant TqvCustomTimeEdit::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) {
    return ValueOfText(PlainText(display_value));
}

// The mask would write its blank, a zero, wherever a text ends early: into all of an empty one, and behind the shorter
// of two designators.
void TqvCustomTimeEdit::InternalSetDisplayValue(const Variant& display_value) {
    const QString text = PlainText(display_value);
    if (text.isEmpty())
        return TqvCustomTextEdit::InternalSetDisplayValue(text);
    TqvCustomSpinEdit::InternalSetDisplayValue(text.leftJustified(ActiveProperties().EmptyString().size()));
}

void TqvCustomTimeEdit::RewriteTypedText(const TFormatSettings& former) {
    const std::optional<TDateTime> typed = TryStrToTime(ComposeDisplayText(), former);
    ActiveProperties().Changed();  // which brings the new mask
    if (typed)
        SetInnerEditDisplayValue(ActiveProperties().Layout().TextOf(*typed));
}

// --- spinning

Variant TqvCustomTimeEdit::GetSpinValue() const {
    const TimeParts time = DecodeTime(Time());
    return double(3600 * time.Hour + 60 * time.Minute + time.Second);
}

void TqvCustomTimeEdit::SetSpinValue(const Variant& seconds) {
    if (seconds.IsNumeric())
        SetTime(seconds.ToDouble() / SecondsPerDay);
}

QString TqvCustomTimeEdit::ValueToDisplayText(const Variant& seconds) const {
    return TqvCustomSpinEdit::ValueToDisplayText(DateValue{seconds.ToDouble() / SecondsPerDay});
}

// The designator turns into the other one in either direction, so that the time stays in its day.
SpinNumber TqvCustomTimeEdit::GetSpinIncrement(TqvSpinKind kind) const {
    const TimePart part = PartAtCaret();
    if (part == TimePart::AmPm)
        return Time() < 0.5 ? SecondsOf(part) : -SecondsOf(part);
    return SecondsOf(part) * TqvCustomSpinEdit::GetSpinIncrement(kind);
}

// The caret stays in its part: on the second digit, or on the whole designator.
bool TqvCustomTimeEdit::DoSpin(TqvSpinKind kind) {
    const TimePart part = PartAtCaret();
    const bool has_changed = TqvCustomSpinEdit::DoSpin(kind);
    if (!HandleAllocated())
        return has_changed;
    const int start = ActiveProperties().GetPartStart(part) - 1;
    if (part == TimePart::AmPm)
        SetSelection(start, int(ComposeDisplayText().size()) - start);
    else
        SetSelection(start + 1, 1);
    return has_changed;
}

// --- typing

bool TqvCustomTimeEdit::IsCharValidForPosition(char32_t& character, int position) {
    const bool is_valid = CheckTimeCharacter(*this, character, position, ActiveProperties().GetTimePartInfo(position));
    if (is_valid)
        MarkTextAsTyped();
    return is_valid;
}

bool CheckTimeCharacter(TqvCustomMaskEdit& edit, char32_t& character, int position, const TqvTimePartInfo& part) {
    const QString text = edit.ComposeDisplayText();
    const std::optional<TypedTime> typed =
        QChar::requiresSurrogates(character) ? std::nullopt : TypeIntoTimePart(text, position, QChar(character), part);
    if (!typed)
        return false;
    if (typed->Text != text || typed->Position != position) {
        edit.DataBinding().StoreDisplayValue(typed->Text);
        edit.SetSelStart(std::min(typed->Position - 1, int(typed->Text.size())));
    }
    character = typed->Character.unicode();
    return true;
}

// A whole time takes the place of all, and may be written in another way: "9:30 p.m.", or "21:30" for an editor of
// twelve hours. The mask would leave out what it has no place for, and make a morning of an evening.
void TqvCustomTimeEdit::PasteFromClipboard() {
    static const QRegularExpression two_numbers(u"\\d\\D+\\d"_s);
    // "9.30" or "9 30" would be a day else, at midnight.
    static const QRegularExpression parts(u"(?<=^\\d|^\\d\\d)[ .,h-](?=[0-5]\\d(\\D|$))"_s);
    static const QRegularExpression dotted(u"([ap])\\. ?m\\b\\.?"_s, QRegularExpression::CaseInsensitiveOption);
    const TqvCustomTimeEditProperties& properties = ActiveProperties();
    const QString text =
        ClipboardText().replace(dotted, u"\\1m"_s).replace(parts, QString(FormatSettings().TimeSeparator));
    const bool replaces_all = SelLength() == ComposeDisplayText().size();
    const bool replaces_part = SelLength() > 1 && SelStart() > 0;  // such as the minutes: the caret itself marks one
    const bool is_whole = replaces_all || (!replaces_part && text.contains(two_numbers));
    Variant time = text;
    if (!is_whole || !Focused() || !properties.CanEdit() || !properties.CheckDisplayValue(time, EditFocus::Focused))
        return TqvCustomSpinEdit::PasteFromClipboard();
    const auto action = AsUserAction();
    InternalSetDisplayText(time.ToString());
}

// --- in a filter

TqvCustomEditClass TqvFilterTimeEditHelper::GetValueEditClass() const { return EditOf<TqvTimeEdit>::Create; }

void TqvFilterTimeEditHelper::PrepareEdit(TqvCustomEdit& edit, const TqvCustomEditProperties& source) const {
    TqvFilterSpinEditHelper::PrepareEdit(edit, source);
    if (auto* const time_edit = dynamic_cast<TqvCustomTimeEdit*>(&edit))
        time_edit->SetTime(0);
}

}  // namespace kwv
