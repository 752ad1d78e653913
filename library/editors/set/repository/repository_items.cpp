#include "library/editors/set/repository/repository_items.h"

#include "library/data/storage/value_type.h"
#include "library/editors/set/repository/registered_items.h"

namespace kwv {

namespace {

constexpr int LibraryVersion = -1;

// clang-format off
constexpr const ClassInfo& (*ItemClasses[])() = {
    TqvEditRepositoryTextItem::Info,
    TqvEditRepositoryMaskItem::Info,
    TqvEditRepositoryComboBoxItem::Info,
    TqvEditRepositoryPopupItem::Info,

    TqvEditRepositoryButtonItem::Info,
    TqvEditRepositoryMemoItem::Info,
    TqvEditRepositoryHyperLinkItem::Info,
    TqvEditRepositoryMRUItem::Info,
    TqvEditRepositoryImageComboBoxItem::Info,

    TqvEditRepositoryCheckBoxItem::Info,
    TqvEditRepositoryRadioGroupItem::Info,
    TqvEditRepositoryImageItem::Info,
    TqvEditRepositoryBlobItem::Info,

    TqvEditRepositorySpinItem::Info,
    TqvEditRepositoryCurrencyItem::Info,
    TqvEditRepositoryCalcItem::Info,
    TqvEditRepositoryTimeItem::Info,
    TqvEditRepositoryDateItem::Info,
};
// clang-format on

// Each type has an item of its own, so that an application can set one up without touching another.
constexpr struct {
    const TqvValueType& Type;
    const ClassInfo& (*ItemClass)();
} DefaultItems[] = {
    {TqvBooleanValueType, TqvEditRepositoryCheckBoxItem::Info},
    {TqvCurrencyValueType, TqvEditRepositoryCurrencyItem::Info},
    {TqvDateTimeValueType, TqvEditRepositoryDateItem::Info},
    {TqvFMTBcdValueType, TqvEditRepositoryCurrencyItem::Info},
    {TqvSQLTimeStampValueType, TqvEditRepositoryDateItem::Info},
};

}  // namespace

std::span<const ClassInfo& (*const)()> RepositoryItemClasses() { return ItemClasses; }

void CreateDefaultRepositoryItems() {
    auto& registry = GetEditDataRegisteredRepositoryItems();
    TqvEditRepository& repository = GetDefaultEditRepository();
    registry.AddDefault(LibraryVersion, repository.MakeItem<TqvEditRepositoryTextItem>());
    for (const auto& [type, item_class] : DefaultItems)
        registry.AddForValueType(type, LibraryVersion, repository.MakeItem(item_class()));
}

// The items end with their repository.
void RemoveDefaultRepositoryItems() {
    auto& registry = GetEditDataRegisteredRepositoryItems();
    registry.RemoveDefault(LibraryVersion);
    for (const auto& item : DefaultItems)
        registry.RemoveForValueType(item.Type, LibraryVersion);
}

}  // namespace kwv
