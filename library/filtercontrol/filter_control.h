// The filter builder: shows a filter as a tree of rows, which a person edits in place with mouse and keys.
//
//     auto* const builder = Create<TqvFilterControl>(form);
//     builder->SetLinkComponent(view);                           // anything that implements IqvFilterControl
//     apply->OnClick = [builder](TPersistent&) { builder->ApplyFilter(); };
//
// The filter is there three times:
//
//     the link's filter  ⇄  Criteria()  ⇄  the rows
//                              ⇅
//                           .flt file
//
// Editing changes only the rows. Criteria() is built from them before it is applied, saved or put into words, and the
// link's filter changes in ApplyFilter alone.
#pragma once

#include "library/editors/control/inplace_edit_list.h"
#include "library/editors/text/text_edit_properties.h"
#include "library/filtercontrol/filter_link.h"
#include "library/filtercontrol/focus_walk.h"
#include "library/foundation/controls/control.h"
#include "library/foundation/controls/mouse_tracking.h"

namespace kwv {

class TqvComboBox;
class TqvFilterControlCriteria;
class TStream;

// What is open over the rows. It is always at the focus, which doesn't move before it is closed.
enum class TqvFilterChooserMode : std::uint8_t { None, RowMenu, Item, GroupOperator, Operator, Value };

// A line in a list of the builder: an item with its index, or an operator with its number.
struct FilterChoice {
    QString Caption;
    int Number = 0;
};

// What has opened a value editor, and is repeated in it.
struct ValueActivation {
    std::optional<QChar> Key = {};
    std::optional<TPoint> PressedAt = {};
    ShiftState Held = {};
};

class TqvCustomFilterControl : public TqvControl {
public:
    explicit TqvCustomFilterControl(TComponent* owner = nullptr);
    ~TqvCustomFilterControl() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings. The four fonts take name, height and character set from Font whenever that changes.
    const TFont& FontBoolOperator() const { return fonts_[BoolOperatorFont]; }
    void SetFontBoolOperator(const TFont& value) { SetPartFont(BoolOperatorFont, value); }
    const TFont& FontItem() const { return fonts_[ItemFont]; }
    void SetFontItem(const TFont& value) { SetPartFont(ItemFont, value); }
    const TFont& FontCondition() const { return fonts_[ConditionFont]; }
    void SetFontCondition(const TFont& value) { SetPartFont(ConditionFont, value); }
    const TFont& FontValue() const { return fonts_[ValueFont]; }
    void SetFontValue(const TFont& value) { SetPartFont(ValueFont, value); }
    // What stands for a Null value. While it is the library's own text, it follows the translation.
    QString NullString() const;
    void SetNullString(const QString& value);
    bool ShowLevelLines() const { return show_level_lines_; }
    void SetShowLevelLines(bool value);
    // Whether Tab walks the parts of the rows. Otherwise it leaves the control.
    bool WantTabs() const { return want_tabs_; }
    void SetWantTabs(bool value);
    bool HotTrackOnUnfocused = true;
    // Whether items are offered in the order of their captions.
    bool SortItems = false;

    // --- the link
    // Null while there is none.
    virtual const IqvFilterControl* GetFilterControlIntf() const { return nullptr; }
    bool HasItems() const;
    // The index under which the link lists the item that conditions know by this object, or −1.
    int IndexOfItem(const TPersistent* item_link) const;

    // --- the filter (filter_control_criteria.cpp). A value that is being edited is taken first, and raises if invalid.
    TqvFilterControlCriteria& Criteria() const { return *criteria_; }
    // Writes the rows into the link's filter, as one change, and then shows what has become of it. It doesn't make that
    // filter Active.
    virtual void ApplyFilter();
    // Fires inside that change, so what a handler does to the link's filter is part of it.
    TNotifyEvent OnApplyFilter;
    // Whether every row is complete. Otherwise applying and saving fail, and the texts are those of the last filter.
    virtual bool IsValid() const { return !FirstIncompleteRow(); }
    virtual QString GetFilterCaption();
    virtual QString GetFilterText();
    virtual void ClearAll();
    // Answers false, and leaves Criteria as it is, while a row is incomplete.
    bool UpdateCriteriaFromRows();
    virtual void BuildFromCriteria();

    // --- files. What fails leaves the rows, and the file, as they were. A builder without a parent can do this too.
    void LoadFromFile(const QString& file_name);
    void LoadFromStream(TStream& stream);
    void SaveToFile(const QString& file_name);
    void SaveToStream(TStream& stream);

    // --- rows and focus (filter_control_rows.cpp). Each operation first closes an open list or editor.
    const TqvGroupViewInfo& Root() const { return *root_; }
    // From top to bottom. The root is the first.
    const std::vector<TqvCustomRowViewInfo*>& Rows() const { return rows_; }
    // It always names a row, also while it is on the add-condition button.
    const TqvFilterControlHitTest& Focus() const { return focus_; }
    // What lies below the mouse.
    const TqvFilterControlHitTest& Hot() const { return hot_; }
    // Without wrapping the focus stays in its row, or goes to the item of a condition or the operator of a group. With
    // it, it walks all parts of all rows, as Tab does.
    enum class Wrap : bool { No, Yes };
    void FocusPrev(Wrap wrap) { MoveFocus(wrap == Wrap::Yes ? FocusStep::Previous : FocusStep::Left); }
    void FocusNext(Wrap wrap) { MoveFocus(wrap == Wrap::Yes ? FocusStep::Next : FocusStep::Right); }
    void FocusUp(Wrap wrap) { MoveFocus(wrap == Wrap::Yes ? FocusStep::PreviousRow : FocusStep::Up); }
    void FocusDown(Wrap wrap) { MoveFocus(wrap == Wrap::Yes ? FocusStep::NextRow : FocusStep::Down); }
    void FocusRow(TqvCustomRowViewInfo& row);
    // Goes to this part of the focused row, if it has one: `SetFocusPart({TqvFilterControlPart::Value, 0})`.
    void SetFocusPart(FilterRowPart part);
    void MakeFocusVisible();
    // Adds to the group that the row is, or is in. Null stands for the last row.
    void AddConditionRow(TqvCustomRowViewInfo* row = nullptr);
    // Adds a group with one condition to the group of the focused row.
    void AddGroupRow();
    // Adds a value to the focused list.
    void AppendValue();
    // Removes the focused row, and the groups that would be empty without it.
    void RemoveRow();
    // Removes the focused value of a list that has more, and otherwise the row.
    void RemoveFocused();

    // --- what is open
    TqvFilterChooserMode ChooserMode() const { return mode_; }
    // The combo box that lies over an item or an operator while another one is chosen.
    TqvComboBox& Chooser() const { return *chooser_; }
    // Null while no value is being edited.
    TqvCustomEdit* ValueEdit() const { return value_edit_.Get(); }
    enum class Post : bool { No, Yes };
    // When the value that is to be posted is refused, this raises and the editor stays.
    void HideValueEditor(Post post);

    // --- layout
    TqvFilterControlViewInfo& ViewInfo() const { return *view_info_; }
    // The changes between these two are laid out once.
    void BeginUpdate() { layout_lock_.BeginUpdate(); }
    void EndUpdate() { layout_lock_.EndUpdate(); }
    // Measures all rows anew.
    void Changed();
    bool IsHotTrackActive() const;
    // These paint a Null value, and stand in for the properties of an item that has none.
    virtual TqvCustomEditProperties& GetNullValueProperties() const { return null_value_properties_; }

    // Counts the open list or editor as a part of the control.
    bool IsFocused() const override;

protected:
    friend class TqvFilterControlCriteriaItem;
    enum PartFont : std::uint8_t { BoolOperatorFont, ItemFont, ConditionFont, ValueFont };

    // --- its parts (filter_control.cpp)
    void Initialize() override;
    void BeforeDestruction() override;
    virtual std::unique_ptr<TqvFilterControlCriteria> CreateCriteria();
    virtual std::unique_ptr<TqvFilterControlViewInfo> CreateViewInfo();
    virtual void CreateInternalControls();
    virtual void DestroyInternalControls();
    template <PartFont font>
    bool IsFontStored() const {
        return fonts_[font] != DefaultPartFont(font);
    }
    bool IsNullStringStored() const { return null_string_.has_value(); }

    // --- layout and scrolling (filter_control.cpp)
    // Measures the rows that have changed, keeps the scroll positions within the content, and repaints.
    virtual void LayoutChanged();
    void Loaded() override;
    void InitControl() override;
    void BoundsChanged() override;
    void ColorChanged() override;
    void EnabledChanged() override;
    void FontChanged() override;
    void LookAndFeelChanged(TqvLookAndFeelValues changed) override;
    void TranslationChanged() override;
    int GetBorderSize() const override { return Painter().ControlBorderWidth(); }
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;
    void InitScrollBarsParameters() override;
    bool IsPixelScrollBar(ScrollBarKind kind) const override { return kind == ScrollBarKind::Horizontal; }
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override;

    // --- the filter (filter_control_criteria.cpp)
    // A descendant calls this when it has another link: the rows then show that link's filter.
    void LinkChanged();
    // Takes from an item's operators those that must not be offered.
    virtual void AdjustAllowedOperators(TqvFilterControlOperators& operators) const;
    // May replace the operator by which a condition is put into words.
    virtual void AdjustOperatorClass(const FilterOperator*& /*described*/) const {}

    // --- keys and mouse (filter_control_input.cpp)
    // Does what a click on the focused part does.
    void ActivatePart(const ValueActivation& activation = {});
    void Dispatch(TMessage& message) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseEnter(TControl* child) override;
    void MouseLeave(TControl* child) override;
    void FocusChanged() override;
    TCursor GetCurrentCursor(TPoint at) const override;

    // --- menu and lists (filter_control_choosers.cpp). Each opens at the focus.
    virtual void ShowRowMenu();
    virtual void ShowGroupOperatorList();
    virtual void ShowItemList();
    virtual void ShowOperatorList();
    virtual void FillItemList(std::vector<FilterChoice>& choices) const;
    virtual void FillOperatorList(std::vector<FilterChoice>& choices) const;
    virtual void UpdateChooserColor();

    // --- the value editor (filter_control_editor.cpp)
    virtual void ShowValueEditor(const ValueActivation& activation);

private:
    TFont DefaultPartFont(PartFont font) const;
    void SetPartFont(PartFont font, const TFont& value);
    void Relayout();
    void AskForCaptions();

    TqvFilterCriteria* LinkedCriteria() const;
    std::shared_ptr<FilterItem> DescribeItem(int index) const;
    std::unique_ptr<TqvGroupViewInfo> BuildRows(const TqvFilterCriteria& criteria) const;
    TqvCustomRowViewInfo* FirstIncompleteRow() const;
    void RequireCriteriaFromRows();

    void SetRoot(std::unique_ptr<TqvGroupViewInfo> root);
    void RebuildRowList();
    void FocusElement(const TqvFilterControlHitTest& element);
    void MoveFocus(FocusStep step);
    TqvConditionViewInfo* FocusedCondition() const { return focus_.Row->AsCondition(); }
    int FirstItemIndex() const;
    void CloseEditors(Post post);

    void TrackMouse(TPoint at);
    void SetHot(const TqvFilterControlHitTest& element);
    void TakeFocusFrom(TqvCustomEdit& edit);

    void CreateChooser();
    void CreateRowMenu();
    bool IsChoosing() const;
    void ShowChooser(TqvFilterChooserMode mode, std::vector<FilterChoice> choices, int current, const TFont& font);
    void ChooserClosed(TqvEditCloseUpReason reason);
    void TakeChoice(int number);
    void HideChooser();

    void TakeValueFrom(TqvCustomEdit& edit);
    void PostValue(TqvCustomEdit& edit);
    void ValueEditKeyDown(int& key, ShiftState shift);
    void ValueEditAfterKeyDown(int& key, ShiftState shift);

    std::array<TFont, 4> fonts_;
    std::optional<QString> null_string_;
    bool show_level_lines_ = true;
    bool want_tabs_ = false;
    mutable TqvTextEditProperties null_value_properties_;

    std::unique_ptr<TqvFilterControlCriteria> criteria_;
    std::unique_ptr<TqvGroupViewInfo> root_;
    std::vector<TqvCustomRowViewInfo*> rows_;
    TqvFilterControlHitTest focus_, hot_;
    std::unique_ptr<TqvFilterControlViewInfo> view_info_;
    ChangeLock layout_lock_{[this] { LayoutChanged(); }};
    MouseTracking mouse_tracking_;
    Listening formats_;

    TqvFilterChooserMode mode_ = TqvFilterChooserMode::None;
    TPopupMenu* row_menu_ = nullptr;
    TqvComboBox* chooser_ = nullptr;
    std::vector<FilterChoice> choices_;
    int choice_before_ = -1;  // The line that was chosen when the list opened.
    TqvInplaceEditList value_edits_{this};
    WeakLink<TqvCustomEdit> value_edit_;
};

class TqvFilterControl : public TqvCustomFilterControl, public IqvFilterControlLinkSetter {
public:
    using TqvCustomFilterControl::TqvCustomFilterControl;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Linking takes over the filter that the component has at that moment. So link it after the view was restored: what
    // the builder shows, ApplyFilter puts in place of that filter.
    TComponent* LinkComponent() const { return link_component_; }
    // A component that doesn't implement IqvFilterControl counts as none.
    void SetLinkComponent(TComponent* value) override;
    const IqvFilterControl* GetFilterControlIntf() const override;

protected:
    void Notification(TComponent& component, Operation operation) override;
    // The rows are built once more when the whole form is loaded: the link may stand behind the builder there.
    void ReadState(const std::function<void()>& read, TComponent* parent) override;
    void EndUpdating() override;

private:
    TComponent* link_component_ = nullptr;
    const IqvFilterControl* link_ = nullptr;  // The same object.
};

}  // namespace kwv
