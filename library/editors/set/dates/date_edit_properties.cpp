// The settings of a date editor: how they are published and copied, and the mask that follows from them.
#include "library/editors/set/dates/date_edit_properties.h"

#include "library/data/dates/format_controller.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/masks/characters.h"
#include "library/editors/masks/reg_expr_ex_mode.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/date_edit_popup.h"

namespace kwv {

namespace {

using DateProperties = TqvCustomDateEditProperties;

class DateExpressionMode : public TqvMaskEditRegExprExMode {
protected:
    bool TakeTyped(char32_t& character) override {
        const auto is_taken = [&](char32_t sign) {
            return IsDateSeparator(character, sign) && TqvMaskEditRegExprExMode::TakeTyped(sign) &&
                   (character = sign, true);
        };
        return TqvMaskEditRegExprExMode::TakeTyped(character) ||
               (!TakesOffset() && std::ranges::any_of(std::u32string_view(U":./-"), is_taken));
    }

private:
    // Behind a word a "-" separates nothing: in "today -7" it counts days, as "+" does.
    bool TakesOffset() {
        char32_t plus = U'+';
        return Matcher().AcceptChar(plus) && Matcher().StepBack();
    }
};

}  // namespace

// --- stored forms

const ClassInfo& TqvDateEditPropertiesValues::Info() {
    using Values = TqvDateEditPropertiesValues;
    static const ClassInfo info = Describe<Values>("TqvDateEditPropertiesValues", TqvTextEditPropertiesValues::Info())
                                      .Property("DateButtons", &Values::DateButtons, &Values::SetDateButtons)
                                      .Stored(&Values::IsNeverStored)
                                      .Property("InputKind", &Values::InputKind, &Values::SetInputKind)
                                      .Stored(&Values::IsNeverStored)
                                      .Property("MaxDate", &Values::MaxDate, &Values::SetMaxDate)
                                      .Stored(&Values::IsMaxDateStored)
                                      .Property("MinDate", &Values::MinDate, &Values::SetMinDate)
                                      .Stored(&Values::IsMinDateStored);
    return info;
}

std::unique_ptr<TqvCustomEditPropertiesValues> TqvCustomDateEditProperties::CreateAssignedValues() {
    return std::make_unique<TqvDateEditPropertiesValues>(*this);
}

const ClassInfo& TqvCustomDateEditProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<DateProperties>("TqvCustomDateEditProperties", TqvCustomPopupEditProperties::Info())
            .Property("ArrowsForYear", &DateProperties::ArrowsForYear, &DateProperties::SetArrowsForYear, true)
            .Property("DateButtons", &DateProperties::DateButtons, &DateProperties::SetDateButtons)
            .Stored(&DateProperties::IsStored<esDateButtons>)
            .Property("DateOnError", &DateProperties::DateOnError, &DateProperties::SetDateOnError,
                      TDateOnError::NoChange)
            .Property("InputKind", &DateProperties::InputKind, &DateProperties::SetInputKind)
            .Stored(&DateProperties::IsStored<esInputKind>)
            .Property("Kind", &DateProperties::Kind, &DateProperties::SetKind, TqvCalendarKind::Date)
            .Property("MaxDate", &DateProperties::MaxDate, &DateProperties::SetMaxDate)
            .Stored(&DateProperties::IsStored<esMaxValue>)
            .Property("MinDate", &DateProperties::MinDate, &DateProperties::SetMinDate)
            .Stored(&DateProperties::IsStored<esMinValue>)
            .Property("SaveTime", &DateProperties::SaveTime, &DateProperties::SetSaveTime, true)
            .Property("ShowTime", &DateProperties::ShowTime, &DateProperties::SetShowTime, true)
            .Property("WeekNumbers", &DateProperties::WeekNumbers, &DateProperties::SetWeekNumbers, false)
            .Property("YearsInMonthList", &DateProperties::YearsInMonthList, &DateProperties::SetYearsInMonthList,
                      true));
    return info;
}

const ClassInfo& TqvDateEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvDateEditProperties>("TqvDateEditProperties", DateProperties::Info(), {
        "Alignment", "ArrowsForYear", "AssignedValues", "AutoSelect", "ButtonGlyph", "ClearKey", "DateButtons",
        "DateOnError", "ImmediatePost", "InputKind", "Kind", "MaxDate", "MinDate", "PostPopupValueOnTab", "ReadOnly",
        "SaveTime", "ShowTime", "UseLeftAlignmentOnEditing", "ValidateOnEnter", "WeekNumbers", "YearsInMonthList",
        "OnChange", "OnCloseUp", "OnEditValueChanged", "OnInitPopup", "OnPopup", "OnValidate"});
    // clang-format on
    return info;
}

// --- settings

TqvCustomDateEditProperties::TqvCustomDateEditProperties(TPersistent* owner) : TqvCustomPopupEditProperties(owner) {
    const auto silence = Silently();
    ImmediateDropDown = false;
    SetPopupSizeable(false);
    UpdateEditMask();
}

void TqvCustomDateEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomPopupEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const DateProperties*>(&source);
    if (!other)
        return;
    kind_ = other->kind_;
    input_kind_ = other->input_kind_;
    date_on_error_ = other->date_on_error_;
    date_buttons_ = other->date_buttons_;
    save_time_ = other->save_time_;
    show_time_ = other->show_time_;
    arrows_for_year_ = other->arrows_for_year_;
    week_numbers_ = other->week_numbers_;
    years_in_month_list_ = other->years_in_month_list_;
    CopyFlags(esDateButtons | esInputKind, source);
}

TDateButtons TqvCustomDateEditProperties::DateButtons() const {
    if (IsAssigned(esDateButtons))
        return date_buttons_;
    return TCalendarButton::Clear | (HasTime() ? TCalendarButton::Now : TCalendarButton::Today);
}

TqvInputKind TqvCustomDateEditProperties::InputKind() const {
    if (!IsGregorianCalendarTable())
        return TqvInputKind::Standard;
    return IsAssigned(esInputKind) ? input_kind_ : HasTime() ? TqvInputKind::Mask : TqvInputKind::RegExpr;
}

bool TqvCustomDateEditProperties::IsValueBoundDefined(EditValueBound bound) const {
    if (MinDate() != 0 && MaxDate() != 0)
        return MaxDate() > MinDate();
    return (bound == EditValueBound::Min ? MinDate() : MaxDate()) != 0;
}

// --- the mask

// New regional formats arrive here too.
void TqvCustomDateEditProperties::DoChanged() {
    UpdateEditMask();
    TqvCustomPopupEditProperties::DoChanged();
}

void TqvCustomDateEditProperties::UpdateEditMask() {
    const EditFormats& formats = GetFormatController().Formats();
    const auto silence = Silently();
    SetMaskKind(InputKind() == TqvInputKind::RegExpr ? TqvEditMaskKind::RegExprEx : TqvEditMaskKind::Standard);
    switch (InputKind()) {
        case TqvInputKind::Standard: return SetEditMask({});
        case TqvInputKind::Mask:
            return SetEditMask(HasTime() ? formats.StandardDateTimeMask : formats.StandardDateMask);
        case TqvInputKind::RegExpr:
            return SetEditMask(HasTime() ? formats.RegExprDateTimeMask : formats.RegExprDateMask);
    }
}

std::optional<TqvTimePartInfo> TqvCustomDateEditProperties::GetTimePartAt(int position) const {
    const TqvDateTimeFormatInfo& layout = GetFormatController().Formats().DateTimeItems;
    const std::optional<DateLayoutPlace> place = HasTimePicture() ? FindFormatItemAt(layout, position) : std::nullopt;
    if (!place)
        return std::nullopt;
    // In the order of TimePart.
    constexpr std::array Kinds = {DatePatternItem::Hour, DatePatternItem::Minute, DatePatternItem::Second,
                                  DatePatternItem::AmPm};
    const auto kind = std::ranges::find(Kinds, place->Item.Kind);
    if (kind == Kinds.end())
        return std::nullopt;
    return TqvTimePartInfo{TimePart(kind - Kinds.begin()), place->Start, place->Length, AmPmStyleOf(place->Item),
                           !layout.TwelveHours};
}

char32_t TqvCustomDateEditProperties::GetMaskBlankAt(int position) const {
    const std::optional<TqvTimePartInfo> time = GetTimePartAt(position);
    return !time ? U' ' : time->Part == TimePart::AmPm ? U'\0' : U'0';
}

char32_t TqvDateEditMaskStandardMode::GetBlankOfAll(int position) const {
    const char32_t blank = GetBlank(position);
    if (blank != 0)
        return blank;
    const std::u32string empty = CharactersOf(properties_.GetEmptyText(EditFocus::Focused));
    return position <= int(empty.size()) ? empty[std::size_t(position - 1)] : U' ';
}

// --- the classes that serve it

TqvCustomEditClass TqvCustomDateEditProperties::GetEditorClass() const { return EditOf<TqvDateEdit>::Create; }

TqvCustomEditPopupWindowClass TqvCustomDateEditProperties::GetPopupWindowClass() const {
    return PopupWindowOf<TqvDateEditPopupWindow>;
}

TqvMaskEditCustomModeClass TqvCustomDateEditProperties::GetModeClass(TqvEditMaskKind kind) const {
    switch (kind) {
        case TqvEditMaskKind::Standard: return MaskModeOf<TqvDateEditMaskStandardMode>::Create;
        case TqvEditMaskKind::RegExprEx: return MaskModeOf<DateExpressionMode>::Create;
        case TqvEditMaskKind::RegExpr: break;
    }
    return TqvCustomPopupEditProperties::GetModeClass(kind);
}

TqvEditDisplayFormatOptions TqvCustomDateEditProperties::GetDisplayFormatOptions() const {
    return TqvEditDisplayFormatOption::Supported | TqvEditDisplayFormatOption::NoNumbers;
}

}  // namespace kwv
