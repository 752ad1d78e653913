#include "library/grid/filter/filter_box_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/grid_strings.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

using enum TqvGridFilterButtonKind;
using enum TqvGridCellState;

// The room around each button, and around the text.
constexpr int ButtonGap = 4, TextGap = 3;
// The button that drops down follows a short text at this distance.
constexpr int DropDownDistance = 9;

struct ButtonTraits {
    TqvGridFilterButtonKind Kind;
    TqvGridHitCode Code;
    Alignment Side;
};

// clang-format off
constexpr ButtonTraits AllButtons[] = {
    {Close,     TqvGridHitCode::FilterCloseButton,     Alignment::Left},
    {Activate,  TqvGridHitCode::FilterActivateButton,  Alignment::Left},
    {Customize, TqvGridHitCode::FilterCustomizeButton, Alignment::Right},
    {DropDown,  TqvGridHitCode::FilterDropDownButton,  Alignment::Right},
};
// clang-format on

}  // namespace

// --- a button

TqvGridFilterButtonViewInfo::TqvGridFilterButtonViewInfo(TqvGridFilterViewInfo& box, TqvGridFilterButtonKind kind)
    : TqvCustomGridViewCellViewInfo(box.GridViewInfo()), box_(box), kind_(kind) {}

bool TqvGridFilterButtonViewInfo::IsRightAligned() const { return AllButtons[int(kind_)].Side == Alignment::Right; }

std::optional<TqvGridHitCode> TqvGridFilterButtonViewInfo::GetHitTestCode() const {
    return AllButtons[int(kind_)].Code;
}

TqvViewParams TqvGridFilterButtonViewInfo::GetViewParams() {
    box_.CheckCalculateParams();
    TqvViewParams params;
    params.Font = box_.Params.Font;
    return params;
}

QString TqvGridFilterButtonViewInfo::GetText() {
    return kind_ == Customize ? GridString("sqvGridFilterCustomizeButtonCaption") : QString();
}

TSize TqvGridFilterButtonViewInfo::CalculateSize() {
    const TqvCustomLookAndFeelPainter& look = LookAndFeelPainter();
    if (kind_ != Customize)
        return kind_ == Activate ? look.FilterActivateButtonExtent() : look.FilterCloseButtonExtent();
    const int around = 2 * (look.ButtonBorderWidth(TqvButtonState::Normal) + look.ButtonTextIndent());
    return {TextWidthWithOffset() + around, GetHeightForText() + around};
}

void TqvGridFilterButtonViewInfo::DrawContent(TCanvas& canvas) {
    const TqvCustomLookAndFeelPainter& look = LookAndFeelPainter();
    const TqvButtonState state = GetButtonState();
    switch (kind_) {
        case Close: return look.DrawFilterCloseGlyph(canvas, Bounds(), state);
        case Activate: return look.DrawFilterActivateButton(canvas, Bounds(), state, box_.Filter().Active());
        case DropDown: return look.DrawFilterDropDownGlyph(canvas, Bounds(), state, false);
        case Customize:
            canvas.Font = Params.Font;
            return look.DrawPushButton(canvas, {.Rect = Bounds(), .State = state, .Caption = Text});
    }
}

void TqvGridFilterButtonViewInfo::Click() {
    if (!box_.GridView().Controller().PostFinished())
        return;
    switch (kind_) {
        case Close: return box_.Filter().ClearConditions();
        case Activate: return box_.Filter().SetActive(!box_.Filter().Active());
        case Customize: return box_.GridView().Filtering().ShowFilterDialog();
        case DropDown: return;
    }
}

TqvCustomGridPopup* TqvGridFilterButtonViewInfo::GetPopup() {
    return HasPopup() ? &box_.GridView().Controller().GetFilterMRUItemsPopup() : nullptr;
}

TqvCustomGridPopup* TqvGridFilterButtonViewInfo::FindPopup() const {
    return HasPopup() ? box_.GridView().Controller().FindFilterMRUItemsPopup() : nullptr;
}

// The texts in the popup stand in line with that of the box.
TRect TqvGridFilterButtonViewInfo::GetOwnerBounds() {
    TRect bounds = Bounds();
    bounds.Left = box_.GetTextAreaBounds().Left - box_.GridView().Controller().GetFilterMRUItemsPopup().GetTextIndent();
    return bounds;
}

void TqvGridFilterButtonViewInfo::StateChanging() {
    if (HasPopup() && GetState() == Pressed)
        box_.SetState(Normal);
}

// --- the box: what the options and the filter say

TqvDataFilterCriteria& TqvGridFilterViewInfo::Filter() const { return GridView().DataController().Filter(); }

bool TqvGridFilterViewInfo::GetVisible() const {
    const TqvGridFilterVisible when = GridView().FilterBox().Visible();
    return when == TqvGridFilterVisible::Always || (when == TqvGridFilterVisible::NonEmpty && !Filter().IsBlank());
}

TqvGridPartAlignment TqvGridFilterViewInfo::GetAlignment() const {
    const bool is_on_top = GridView().FilterBox().Position() == TqvGridFilterPosition::Top;
    return is_on_top ? TqvGridPartAlignment::Top : TqvGridPartAlignment::Bottom;
}

QString TqvGridFilterViewInfo::GetText() {
    const QString caption = Filter().GetFilterCaption();
    return caption.isEmpty() ? GridString("sqvGridFilterIsEmpty") : caption;
}

TqvViewParams TqvGridFilterViewInfo::GetViewParams() {
    return GridView().Styles().ResolveAttributes(TqvCustomGridTableViewStyles::vsFilterBox);
}

const TBitmap* TqvGridFilterViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvCustomGridTableBackgroundBitmaps::bbFilterBox);
}

// --- its buttons

bool TqvGridFilterViewInfo::HasButton(TqvGridFilterButtonKind kind) const {
    switch (kind) {
        case Customize: return GridView().FilterBox().CustomizeDialog();
        case DropDown: return GridView().Filtering().IsMRUItemsListAvailable();
        default: return !Filter().IsBlank();
    }
}

LatePtr<TqvGridFilterButtonViewInfo> TqvGridFilterViewInfo::CreateButton(TqvGridFilterButtonKind kind) {
    return MakeLate<TqvGridFilterButtonViewInfo>(*this, kind);
}

void TqvGridFilterViewInfo::Initialize() {
    TqvCustomGridPartViewInfo::Initialize();
    for (const ButtonTraits& button : AllButtons)
        if (GetVisible() && HasButton(button.Kind))
            buttons_.push_back(CreateButton(button.Kind));
}

void TqvGridFilterViewInfo::ForEachPart(const PartVisit& visit) const {
    for (const auto& button : buttons_)
        visit(*button);
}

TqvGridFilterButtonViewInfo* TqvGridFilterViewInfo::FindButton(TqvGridFilterButtonKind kind) const {
    const auto found = std::ranges::find(buttons_, kind, &TqvGridFilterButtonViewInfo::Kind);
    return found == buttons_.end() ? nullptr : found->get();
}

// --- layout

int TqvGridFilterViewInfo::CalculateHeight() {
    int height = GetHeightForText() + 2 * TextGap;
    for (const auto& button : buttons_)
        height = std::max(height, button->CalculateHeight() + 2 * ButtonGap);
    return height;
}

int TqvGridFilterViewInfo::GetSideWidth(Alignment side) const {
    int width = 0;
    for (const auto& button : buttons_)
        if (button->IsRightAligned() == (side == Alignment::Right))
            width += button->CalculateWidth() + ButtonGap;
    return width == 0 ? 0 : width + ButtonGap;
}

TRect TqvGridFilterViewInfo::GetTextAreaBounds() const {
    TRect area = TqvCustomGridPartViewInfo::GetTextAreaBounds();
    area.Left += GetSideWidth(Alignment::Left) + TextGap;
    area.Right -= GetSideWidth(Alignment::Right) + TextGap;
    return area;
}

void TqvGridFilterViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridPartViewInfo::Calculate(left, top, width, height);
    link_ = GetTextRect();
    CalculateButtons();
    link_ = link_.Intersected(GetTextAreaBounds());
}

void TqvGridFilterViewInfo::CalculateButtons() {
    TRect room = GetButtonsAreaBounds().Inflated(-ButtonGap, 0);
    for (const auto& button : buttons_) {
        int left = button->IsRightAligned() ? room.Right - button->CalculateWidth() : room.Left;
        if (button->Kind() == DropDown)
            left = std::min(left, link_.Right + DropDownDistance);
        button->Calculate(left, MulDiv(room.Top + room.Bottom - button->CalculateHeight(), 1, 2));
        if (button->IsRightAligned())
            room.Right = button->Bounds().Left - ButtonGap;
        else
            room.Left = button->Bounds().Right + ButtonGap;
    }
}

// --- painting

void TqvGridFilterViewInfo::DoPaint(TCanvas& canvas) {
    TqvCustomGridPartViewInfo::DoPaint(canvas);
    DrawButtons(canvas);
}

void TqvGridFilterViewInfo::DrawBackgroundRect(TCanvas& canvas, const TRect& rect) {
    LookAndFeelPainter().DrawFilterPanelBackground(canvas, rect, HasBackgroundBitmap(), Params.Color,
                                                   GetBackgroundBitmap());
}

void TqvGridFilterViewInfo::BeforeDrawText(TCanvas& canvas) {
    if (GetState() != Normal)
        canvas.Font.Style.Underline = true;
}

// In a narrow box they overlap, and the first lies on top.
void TqvGridFilterViewInfo::DrawButtons(TCanvas& canvas) {
    for (auto button = buttons_.rbegin(); button != buttons_.rend(); ++button)
        (*button)->Paint(canvas);
}

// --- the mouse

std::optional<TqvGridHitTest> TqvGridFilterViewInfo::GetHitTest(TPoint at) {
    for (const auto& button : buttons_)
        if (std::optional<TqvGridHitTest> hit = button->GetHitTest(at))
            return hit;
    return TqvCustomGridPartViewInfo::GetHitTest(at);
}

bool TqvGridFilterViewInfo::IsOwnHitTest(const TqvGridHitTest& hit) const {
    return hit.Cell == this && link_.Contains(hit.Pos);
}

void TqvGridFilterViewInfo::ShowPopup() {
    if (TqvGridFilterButtonViewInfo* const button = FindButton(DropDown))
        button->SetState(Pressed);
}

}  // namespace kwv
