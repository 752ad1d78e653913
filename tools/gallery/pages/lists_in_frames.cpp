// List boxes in a frame, in each look. Typing finds an item; several that are selected can be dragged to another list.
#include "library/foundation/containers/inner_list_box.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

constexpr char Fruits[] =
    "Apple Apricot Avocado Banana Blackberry Blueberry Cherry Coconut Cranberry Currant Date Elderberry Fig Gooseberry "
    "Grape Grapefruit Guava Kiwi Lemon Lime Lychee Mandarin Mango Melon Mulberry Nectarine Olive Orange Papaya Peach "
    "Pear Persimmon Pineapple Plum Pomegranate Quince Raspberry Rhubarb Strawberry Tamarind Tangerine Watermelon";

class TFramedList : public TqvContainer {
public:
    using TqvContainer::TqvContainer;

    TqvCustomInnerListBox& List() const { return *list_; }

protected:
    void Initialize() override {
        TqvContainer::Initialize();
        list_ = &CreateInnerControl<TqvCustomInnerListBox>();
        list_->LookAndFeel().SetMaster(&Style().LookAndFeel());
    }

private:
    TqvCustomInnerListBox* list_ = nullptr;
};

TqvCustomInnerListBox& AddList(GalleryPage& page, const char* heading, int height = 130) {
    auto& list = page.Add<TFramedList>(heading, 160, height).List();
    for (const QString& fruit : QString::fromLatin1(Fruits).split(u' '))
        list.Items().Add(fruit);
    return list;
}

void Take(TListBox& from, TListBox& to) {
    for (int index = 0; index < from.Count(); ++index)
        if (from.Selected(index))
            to.Items().Add(from.ItemText(index));
}

}  // namespace

void ShowListsInFrames(GalleryPage& page) {
    for (const Look& look : Looks) {
        TqvCustomInnerListBox& list = AddList(page, look.Name);
        list.SetScrollWidth(200);
        SetLook(list.Container()->Style().LookAndFeel(), look);
    }
    AddList(page, "Disabled").Container()->SetEnabled(false);

    TqvCustomInnerListBox& source = AddList(page, "Drag some of these …");
    source.SetMultiSelect(true);
    source.SelectRange(1, 3);
    source.Container()->SetDragMode(DragMode::Automatic);
    TqvCustomInnerListBox& target = page.Add<TFramedList>("… to here", 160, 130).List();
    target.Container()->OnDragOver = [&](auto&, auto&, TPoint, DragState, bool& accept) {
        accept = source.Container()->IsDragging();
    };
    target.Container()->OnDragDrop = [&](auto&&...) { Take(source, target); };
}

}  // namespace kwv
