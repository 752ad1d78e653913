#include "library/editors/set/dates/date_edit.h"

#include "library/data/dates/date_text.h"
#include "library/data/dates/format_controller.h"
#include "library/data/values/order.h"
#include "library/editors/set/dates/date_edit_popup.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "library/foundation/containers/container_published.h"
#include "platform/windows/dialogs.h"

#include <QRegularExpression>

namespace kwv {

namespace {

Variant ValueOfDate(TDateTime date) { return date == NullDate ? Variant::Null() : Variant(DateValue{date}); }

// Whether a text says a whole date, and not just a part that is to be inserted: "11", "5/3" or "10:30 PM".
bool SaysWholeDate(const QString& text) {
    static const QRegularExpression numbers(u"\\d\\D+\\d+\\D+\\d|\\d{5}"_s,
                                            QRegularExpression::UseUnicodePropertiesOption),
        letter(u"\\pL"_s);
    return text.contains(numbers) || (text.contains(letter) && !TryStrToTime(text));
}

// The time editor of the calendar has the parts that the locale writes.
TqvTimeEditTimeFormat TimeFormatOf(const TqvDateTimeFormatInfo& layout) {
    using enum TqvTimeEditTimeFormat;
    if (layout.Has(DatePatternItem::Second))
        return HourMinSec;
    return layout.Has(DatePatternItem::Minute) ? HourMin : layout.Has(DatePatternItem::Hour) ? Hour : HourMinSec;
}

}  // namespace

const ClassInfo& TqvCustomDateEdit::Info() {
    static const ClassInfo info("TqvCustomDateEdit", &TqvCustomPopupEdit::Info());
    return info;
}

const ClassInfo& TqvDateEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvDateEdit>("TqvDateEdit", TqvCustomDateEdit::Info())
                                      .Field("BeepOnEnter", &TqvDateEdit::BeepOnEnter, true)
                                      .Property("Date", &TqvDateEdit::Date, &TqvDateEdit::SetDate)
                                      .Stored(&TqvDateEdit::IsDateStored);
    return info;
}

void TqvCustomDateEdit::Initialize() {
    TqvCustomPopupEdit::Initialize();
    TControl::Style.SetCaption = false;
}

// --- text and value

void TqvCustomDateEdit::SetDateValue(TDateTime date) {
    ChangeEditValue(ValueOfDate(ActiveProperties().WithSavedTime(date, EditValue())));
}

Variant TqvCustomDateEdit::ValueOfText(const QString& text) const {
    const TqvCustomDateEditProperties& properties = ActiveProperties();
    const std::optional<TDateTime> date = properties.TryParseText(text);
    return ValueOfDate(properties.WithSavedTime(date ? *date : properties.TextToDate(text), EditValue()));
}

// Without the focus a date with its time is written as the locale has it. That may be shorter than the mask, which
// would take the signs for those of other places.
bool TqvCustomDateEdit::SetTextFromMessage(const QString& text) {
    const std::optional<TDateTime> date =
        ActiveProperties().Kind() == TqvCalendarKind::DateTime ? TryParseDateText(text) : std::nullopt;
    const bool is_own = date && text == DateToLocaleText(*date).trimmed();
    return InternalSetDisplayText(is_own ? DateToDisplayText(*date) : text);
}

// The new mask has to be there first. What is no date yet is left to it.
void TqvCustomDateEdit::RewriteTypedText(const TFormatSettings& former) {
    const std::optional<TDateTime> typed = TryStrToDateTime(ComposeDisplayText(), former);
    ActiveProperties().Changed();
    if (typed)
        SetInnerEditDisplayValue(DateToDisplayText(*typed));
}

void TqvCustomDateEdit::StoreDisplayValue(const Variant& display_value) {
    if (display_value.IsText())
        return TqvCustomPopupEdit::StoreDisplayValue(display_value);
    const auto modified = PushModifiedState();
    ChangeEditValue(display_value);
}

void TqvCustomDateEdit::ApplyValueBounds() {
    const TqvCustomDateEditProperties& properties = ActiveProperties();
    const TDateTime date = GetDateValue();
    if (date == NullDate)
        return;
    const auto action = AsUserAction(EditModified());
    if (properties.IsValueBoundDefined(EditValueBound::Min) && TimeLine(date) < TimeLine(properties.MinDate()))
        SetDateValue(properties.MinDate());
    else if (properties.IsValueBoundDefined(EditValueBound::Max) && TimeLine(date) > TimeLine(properties.MaxDate()))
        SetDateValue(properties.MaxDate());
}

bool TqvCustomDateEdit::IsCharValidForPosition(char32_t& character, int position) {
    const std::optional<TqvTimePartInfo> time = ActiveProperties().GetTimePartAt(position);
    return !time || CheckTimeCharacter(*this, character, position, *time);
}

// Where the decimal sign is a comma, a number pad has no point.
void TqvCustomDateEdit::DoEditKeyDown(int& key, ShiftState shift) {
    if (key != VK_DECIMAL || shift != ShiftState())
        return TqvCustomPopupEdit::DoEditKeyDown(key, shift);
    key = 0;
    DropCharacterOfKey();
    SendWMCharToEdit(*InnerEdit(), GetFormatController().DateFormats().DateSeparator);
}

// A mask would take the characters one by one, and make another date of "5. Nov. 2024" or of one in a foreign order.
void TqvCustomDateEdit::PasteFromClipboard() {
    const QString text = ClipboardText();
    if (!Focused() || !SaysWholeDate(text))
        return TqvCustomPopupEdit::PasteFromClipboard();
    std::optional<TDateTime> date = TryReadPlainDigits(text);
    if (!date)
        date = TryReadWholeDate(text);
    const auto action = AsUserAction();
    if (date && InternalSetDisplayText(DateToDisplayText(*date)))
        SetSelStart(int(ComposeDisplayText().size()));
    else if (!date && !Mode())
        TqvCustomPopupEdit::PasteFromClipboard();
    else if (!date && ActiveProperties().BeepOnError)
        SystemDialogs().Beep();
}

// --- opening the popup

void TqvCustomDateEdit::CreatePopupWindow() {
    TqvCustomPopupEdit::CreatePopupWindow();
    PopupWindow().RunsMessageLoop = false;
}

TqvPopupCalendar* TqvCustomDateEdit::CreateCalendar() { return Create<TqvPopupCalendar>(this, *this); }

void TqvCustomDateEdit::DropDown() {
    if (!calendar_ && !IsReleased()) {
        calendar_ = CreateCalendar();
        calendar_->Transient = true;
        calendar_->SetParent(&PopupWindow());
        calendar_->LookAndFeel().SetMaster(&PopupLookAndFeel());
        calendar_->OnHidePopup = [this](TPersistent&, TqvEditCloseUpReason reason) { ClosePopupWithReason(reason); };
        calendar_->OnDateTimeChanged = [this](TPersistent&) { CalendarDateTimeChanged(); };
    }
    TqvCustomPopupEdit::DropDown();
}

// Settings that change while the popup is open leave the person's selection alone.
void TqvCustomDateEdit::InitializePopupWindow() {
    TqvCustomPopupEdit::InitializePopupWindow();
    ApplyCalendarSettings();
    if (HasShownPopupWindow())
        return;
    date_on_popup_ = GetEditingDate();
    const TDateTime date = date_on_popup_ != NullDate && IsValidEditDate(date_on_popup_) ? date_on_popup_ : Today();
    calendar_->TimeEdit().SetTime(date);
    calendar_->SetSelectDate(DateOf(date));
}

void TqvCustomDateEdit::ApplyCalendarSettings() {
    const TqvCustomDateEditProperties& properties = ActiveProperties();
    const TqvDateTimeFormatInfo& locale = GetFormatController().Formats().DateTimeItems;
    TFont font = GetActiveDisplayFont();
    font.Color = clBtnText;
    calendar_->SetFont(font);
    calendar_->SetColor(ActiveStyle().Color());
    calendar_->SetFlat(PopupLookAndFeel().Kind() != TqvLookAndFeelKind::Standard);
    calendar_->SetTimeFormat(TimeFormatOf(locale));
    calendar_->SetUse24HourFormat(!locale.TwelveHours);
    calendar_->SetKind(properties.Kind());
    calendar_->SetCalendarButtons(properties.DateButtons());
    calendar_->SetArrowsForYear(properties.ArrowsForYear());
    calendar_->SetWeekNumbers(properties.WeekNumbers());
    calendar_->SetYearsInMonthList(properties.YearsInMonthList());
}

TSize TqvCustomDateEdit::GetPopupWindowClientPreferredSize() { return calendar_ ? calendar_->Layout().Size : TSize(); }

void TqvCustomDateEdit::PositionPopupWindowChildren(const TRect& client) {
    if (calendar_)
        calendar_->SetBounds(client);
}

TWinControl* TqvCustomDateEdit::GetPopupFocusedControl() const { return calendar_; }

// --- closing it

void TqvCustomDateEdit::CalendarDateTimeChanged() {
    SetCloseReason(TqvEditCloseUpReason::Accept);
    const TDateTime date = ActiveProperties().WithSavedTime(calendar_->SelectedDateTime(), ValueOfDate(date_on_popup_));
    const QString text = DateToDisplayText(date);
    if ((GetDateValue() == date && ComposeDisplayText() == text) || !DoEditing())
        return;
    const auto events = LockChangeEvents();
    if (ActiveProperties().IsWithinBounds(date))
        SetDateValue(date);  // Any other is for validation to refuse, like one that is typed.
    SetModified(true);
    SetInnerEditDisplayValue(text);
    SelectAll();
}

void TqvCustomDateEdit::PopupWindowClosing() {
    calendar_->StopTurning();
    calendar_->SetHotHeaderPart(CalendarHeaderPart::None);
    TqvCustomPopupEdit::PopupWindowClosing();
}

// --- in a filter

TqvFilterControlOperators TqvFilterDateEditHelper::GetAllowedOperators(const TqvCustomEditProperties& source,
                                                                       const TqvValueType*,
                                                                       FilterOperatorSet set) const {
    using enum TqvFilterControlOperator;
    const TqvFilterControlOperators comparisons =
        TqvFilterDropDownEditHelper::GetAllowedOperators(source, nullptr, set);
    return set == FilterOperatorSet::Extended ? comparisons + TqvFilterControlOperators::Range(Yesterday, Future)
                                              : comparisons;
}

TqvCustomEditClass TqvFilterDateEditHelper::GetValueEditClass() const { return EditOf<TqvDateEdit>::Create; }

void TqvFilterDateEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                    const TqvCustomEditProperties& source,
                                                    EditButtonsUse buttons) const {
    const Updating update(properties);
    TqvFilterDropDownEditHelper::PrepareEditProperties(properties, source, buttons);
    auto* const date = dynamic_cast<TqvCustomDateEditProperties*>(&properties);
    if (!date)
        return;
    date->SetDateButtons(TCalendarButton::Clear | TCalendarButton::Today);
    date->SetDateOnError(TDateOnError::Null);
    date->SetInputKind(TqvInputKind::RegExpr);
    date->SetSaveTime(true);
}

}  // namespace kwv
