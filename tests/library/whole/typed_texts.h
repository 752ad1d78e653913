// What a person has typed, wherever that was, and what the data must hold of it.
#pragma once

#include "library/editors/dropdown/combo_box.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"

#include <optional>
#include <set>

namespace kwv {

// An editor on a form, or a cell.
struct TypingPlace {
    WeakLink<TComponent> Holder;  // the editor, or the view
    int Record = -1, ColumnID = -1;

    // Where the next key would go, if it can be typed there.
    static std::optional<TypingPlace> OfFocus();
    bool operator==(const TypingPlace& other) const {
        return Holder.Get() == other.Holder.Get() && Record == other.Record && ColumnID == other.ColumnID;
    }

    // For an editor the last two are null, and for a cell the first.
    TqvCustomTextEdit* Editor() const { return dynamic_cast<TqvCustomTextEdit*>(Holder.Get()); }
    TqvGridTableView* View() const { return dynamic_cast<TqvGridTableView*>(Holder.Get()); }
    TqvCustomGridTableItem* Column() const { return View() ? View()->FindItemByID(ColumnID) : nullptr; }
    bool Exists() const;

    // What has been taken over from the person.
    QString Value() const;
    QString ShownText() const;
    // The editor in which the text can be changed at present, or null.
    TqvCustomTextEdit* OpenEditor() const;
    // Whether Escape may still take something back.
    bool IsInEdit() const;
};

class TypedTexts {
public:
    static bool IsRefused(const QString& text) { return text.contains(u'x'); }
    // For OnValidate.
    static void Validate(TPersistent&, Variant& text, QString& error_text, bool& error);

    // Call this before the text is typed.
    void Note(const TypingPlace& place, const QString& text);
    void NotePosted(const TqvGridTableView& view);
    // From this record on, they get other numbers. With −1 this one is deleted.
    void NoteMove(const TqvGridTableView& view, int record, int by);
    // What has come to the data anywhere.
    std::set<QString>& Stored() { return stored_; }
    // A view that is released takes its records along, unless the application keeps them, and those of its details.
    void Forget(const TqvGridTableView& view);
    // Escape takes back what these places hold.
    std::vector<TypingPlace> InEdit() const;
    void TakeBack(const std::vector<TypingPlace>& places);

    // How many refused texts still stand where they were typed.
    int RefusedCount() const;
    void Check();

private:
    struct Typed {
        TypingPlace Place;
        QString Text;  // or what stood there before, if the text is refused
    };
    static void Check(Typed& typed);

    std::vector<Typed> texts_;
    std::set<QString> stored_;  // also by views that have ended since
};

}  // namespace kwv
