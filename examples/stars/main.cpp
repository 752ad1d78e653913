// An editor of one's own: none to five stars. Four small classes make it work on a form and in the cells of a column.
#include "examples/sample_table.h"
#include "examples/show.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_view_data.h"
#include "library/grid/options/options_view.h"
#include "library/start_up.h"
#include "platform/objects/class_info.h"

#include <QApplication>

using namespace kwv;

constexpr int StarWidth = 14;

// What is seen of one value.
struct StarsViewInfo : TqvCustomEditViewInfo {
    int Stars = 0;

    void DoPaint(TCanvas& canvas) const override {
        DrawEditFrame(canvas);
        canvas.Font = Font;
        canvas.Brush.Style = BrushStyle::Clear;
        for (int star = 0; star < 5; ++star) {
            canvas.Font.Color = star < Stars ? Rgb(240, 160, 0) : clSilver;
            canvas.TextOut(ClientRect.Left + 3 + star * StarWidth, ClientRect.Top + 1, "★");
        }
    }
};

// Puts a value into a view info, and tells how much room it needs.
struct StarsViewData : TqvCustomEditViewData {
    using TqvCustomEditViewData::TqvCustomEditViewData;

    void EditValueToDrawValue(TCanvas&, const Variant& value, TqvCustomEditViewInfo& info) override {
        static_cast<StarsViewInfo&>(info).Stars = value.HasValue() ? value.ToInt() : 0;
    }
    TSize GetContentSize(TCanvas& canvas, const Variant&, const TqvEditSizeProperties&) override {
        return {5 * StarWidth + 6, canvas.TextHeight("★") + 2};
    }
};

// The description, which a column holds once for all its cells.
struct StarsProperties : TqvCustomEditProperties {
    using TqvCustomEditProperties::TqvCustomEditProperties;

    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<StarsProperties>("StarsProperties", TqvCustomEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomEditViewInfoClass GetViewInfoClass() const override { return ViewInfoOf<StarsViewInfo>; }
    TqvCustomEditViewDataClass GetViewDataClass() const override { return ViewDataOf<StarsViewData>; }
    TqvCustomEditClass GetEditorClass() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override {
        return TqvEditSupportedOperation::Editing | TqvEditSupportedOperation::Sorting;
    }
    bool IsActivationKey(QChar key) const override { return key >= '0' && key <= '5'; }
    bool IsEditValueRestorable() const override { return true; }  // by Escape
    // For what has no room for stars: a group, a copied row, the list of a filter.
    QString ComposeDisplayText(const Variant& value, TextLength, EditPlacement) const override {
        return value.ToString();
    }
};

// The control that changes a value, by a digit or a click.
class StarsEdit : public TqvCustomEdit {
public:
    using TqvCustomEdit::TqvCustomEdit;
    const ClassInfo& GetPropertiesClass() const override { return StarsProperties::Info(); }

protected:
    void SynchronizeDisplayValue() override {
        static_cast<StarsViewInfo&>(ViewInfo()).Stars = EditValue().HasValue() ? EditValue().ToInt() : 0;
        Invalidate();
    }
    void DoEditKeyPress(QChar& key) override {
        if (ActiveProperties().IsActivationKey(key))
            Choose(std::exchange(key, {}).digitValue());
    }
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override {
        TqvCustomEdit::MouseUp(button, shift, x, y);
        Choose(std::clamp((x - ViewInfo().ClientRect.Left) / StarWidth + 1, 0, 5));
    }

private:
    void Choose(int stars) {
        const auto by_person = AsUserAction();  // so it is refused where the value is read-only
        ChangeEditValue(stars);
    }
};

TqvCustomEditClass StarsProperties::GetEditorClass() const { return EditOf<StarsEdit>::Create; }

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    form->SetCaption("Stars");
    form->SetClientSize(380, 126);

    TqvGridTableView& view = AddSampleTable(*form);
    view.OptionsView().SetGroupByBox(false);
    view.Column(1).UseProperties<StarsProperties>();

    auto* const alone = Create<StarsEdit>(form.get());
    alone->SetParent(form.get());
    alone->SetAlign(Align::Bottom);
    alone->SetEditValue(2);
    return Show(*form);
}
