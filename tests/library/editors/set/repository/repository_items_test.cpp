#include "library/editors/set/repository/repository_items.h"

#include "library/data/storage/value_type.h"
#include "library/editors/set/repository/registered_items.h"
#include "library/editors/set/start_up.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

namespace {

class RepositoryItems : public EditorTest {
protected:
    const StartUp set{LibraryEditorSetStartUp()};
    TqvEditDataRegisteredRepositoryItems& registry = GetEditDataRegisteredRepositoryItems();
    const Owned<TForm> stored = MakeOwned<TForm>();
    TqvEditRepository& repository = *Create<TqvEditRepository>(stored.get());
};

}  // namespace

TEST_F(RepositoryItems, EveryValueTypeFindsItsEditor) {
    const std::map<const TqvValueType*, const ClassInfo*> not_text = {
        {&TqvBooleanValueType, &TqvCheckBoxProperties::Info()},
        {&TqvCurrencyValueType, &TqvCurrencyEditProperties::Info()},
        {&TqvFMTBcdValueType, &TqvCurrencyEditProperties::Info()},
        {&TqvDateTimeValueType, &TqvDateEditProperties::Info()},
        {&TqvSQLTimeStampValueType, &TqvDateEditProperties::Info()},
    };
    std::set<const TqvEditRepositoryItem*> items;
    for (const TqvValueType& type : ValueTypes) {
        const TqvEditRepositoryItem* const item = registry.GetItemForValueType(&type);
        const ClassInfo* const expected =
            not_text.contains(&type) ? not_text.at(&type) : &TqvTextEditProperties::Info();
        EXPECT_EQ(&item->Properties().Class(), expected) << type.GetCaption().toStdString();
        items.insert(item);
    }
    EXPECT_EQ(items.size(), not_text.size() + 1);
}

TEST_F(RepositoryItems, AHigherVersionWinsUntilItIsRemovedOrEnds) {
    const TqvValueType& type = TqvCurrencyValueType;
    const TqvEditRepositoryItem* const original = registry.GetItemForValueType(&type);
    auto& own = repository.MakeItem<TqvEditRepositoryCalcItem>();
    registry.AddForValueType(type, 0, own);
    EXPECT_EQ(registry.GetItemForValueType(&type), &own);
    registry.RemoveForValueType(type, 0);
    EXPECT_EQ(registry.GetItemForValueType(&type), original);

    registry.AddForValueType(type, 0, own);
    registry.AddForValueType(TqvWordValueType, 0, own);
    registry.RemoveForValueType(type, 0);
    Release(&own);
    EXPECT_EQ(registry.GetItemForValueType(&TqvWordValueType), registry.DefaultRepositoryItem());
}

TEST_F(RepositoryItems, AStoredRepositoryComesBackWithEveryClass) {
    repository.SetName(u"Repository"_s);
    for (const auto info : RepositoryItemClasses()) {
        TqvEditRepositoryItem& item = repository.MakeItemWithOwner(info(), stored.get());
        item.SetName(u"Item%1"_s.arg(repository.Count()));
        item.Properties().SetReadOnly(true);
    }
    const auto loaded = MakeOwned<TForm>();
    ReadComponent(WriteComponent(*stored), *loaded, {});
    const auto& back = dynamic_cast<TqvEditRepository&>(*loaded->FindComponent(u"Repository"_s));
    ASSERT_EQ(back.Count(), std::ssize(RepositoryItemClasses()));
    for (int index = 0; index < back.Count(); ++index) {
        EXPECT_EQ(&back.Item(index).Class(), &RepositoryItemClasses()[index]());
        EXPECT_EQ(&back.Item(index).Properties().Class(), &back.Item(index).GetEditPropertiesClass());
        EXPECT_TRUE(back.Item(index).Properties().ReadOnly());
    }
}

}  // namespace kwv
