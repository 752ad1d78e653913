// Which editor shows the cells of an item: that of its repository item, or else its own, or else the default one of its
// value type. It hears when that one changes or ends, and keeps what lays out cells with it.
#pragma once

#include "library/editors/control/edit_state.h"
#include "library/editors/description/edit_repository.h"
#include "library/grid/view/late_object.h"

namespace kwv {

class TqvCustomGridTableItem;

class ItemEditor final : private IqvEditRepositoryItemListener {
public:
    enum class Change : std::uint8_t { Settings, OtherEditor };
    ItemEditor(TqvCustomGridTableItem& item, std::function<void(Change)> report)
        : item_(item), report_(std::move(report)) {}

    TqvCustomEditProperties* OwnProperties() const { return own_ ? own_->Properties.get() : nullptr; }
    void SetOwnClass(const ClassInfo* properties_class);
    TqvEditRepositoryItem* RepositoryItem() const { return repository_item_; }
    void SetRepositoryItem(TqvEditRepositoryItem* value);

    // Null outside a view, and for a value type without a default editor.
    TqvCustomEditProperties* PropertiesInForce();
    // For those properties. It is kept for as long as nothing changes that it has read when it was made.
    std::shared_ptr<TqvCustomEditViewData> SharedViewData(TqvCustomEditProperties& properties);

    // What the in-place editor remembers, and the properties for which it does.
    std::unique_ptr<TqvCustomEditData> EditData;
    WeakLink<const TqvCustomEditProperties> LastEditingProperties;

    // The default editor is looked up anew when it is next needed.
    void ForgetDefault();
    // Stops listening, and reports nothing.
    void Detach();

private:
    // A handler may choose another class while a cell is laid out with these.
    struct Own : LateObject {
        std::unique_ptr<TqvCustomEditProperties> Properties;
        void BeforeDestruction() override { Properties->OnPropertiesChanged = nullptr; }
    };
    // What a view data reads, and what changes without a word to the item.
    struct Surroundings {
        const TqvCustomLookAndFeelPainter* Look = nullptr;
        bool DataHasFormat = false;
        bool operator==(const Surroundings&) const = default;
    };

    void ItemDestroying(TqvEditRepositoryItem& sender) override;
    void ItemPropertiesChanged(TqvEditRepositoryItem&) override { Report(Change::Settings); }
    void Listen(TqvEditRepositoryItem*& link, TqvEditRepositoryItem* to);
    void Report(Change change);

    TqvCustomGridTableItem& item_;
    const std::function<void(Change)> report_;
    LatePtr<Own> own_;
    // At most one of these two is set.
    TqvEditRepositoryItem *repository_item_ = nullptr, *default_item_ = nullptr;
    std::shared_ptr<TqvCustomEditViewData> view_data_;
    Surroundings view_data_surroundings_;
};

// Whether it is an editor for passwords. Their text is for that editor alone: copies, groups and the lists of filters
// have what cells show.
bool HidesText(const TqvCustomEditProperties& properties);

}  // namespace kwv
