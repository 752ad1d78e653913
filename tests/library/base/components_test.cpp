// What hangs on components: parts named after them, news of their death, a rectangle among their properties.
#include "library/base/free_notificator.h"
#include "library/base/published_rect.h"
#include "library/base/sub_components.h"
#include "platform/objects/class_info.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

TComponent* Named(TComponent& owner, const QString& name) {
    auto* const component = Create<TComponent>(&owner);
    component->SetName(name);
    return component;
}

TEST(SubComponents, FollowANewNameUnlessItIsTaken) {
    const auto form = MakeOwned<TComponent>();
    const auto other_form = MakeOwned<TComponent>();
    TComponent* const view = Named(*form, u"View1"_s);
    Named(*form, u"OrdersPrice"_s);
    const std::vector<TComponent*> parts = {Named(*form, u"view1Name"_s), Named(*form, u"View1Price"_s),
                                            Named(*form, u"Total"_s), Named(*other_form, u"View1Name"_s)};

    view->SetName(u"Orders"_s);
    RenameSubComponents(*view, parts, u"View1"_s);
    QStringList names;
    for (const TComponent* part : parts)
        names += part->Name();
    EXPECT_EQ(names.join(u' '), u"OrdersName View1Price Total View1Name"_s);
}

TEST(FreeNotificator, TellsOfEachDeathItWasAskedFor) {
    const auto form = MakeOwned<TComponent>();
    TComponent* const images = Named(*form, u"Images"_s);
    TComponent* const menu = Named(*form, u"Menu"_s);
    QString told;
    const auto notificator = MakeOwned<TqvFreeNotificator>();
    notificator->OnComponentFreed = [&](TComponent& component) { told += component.Name(); };
    notificator->AddSender(images);
    notificator->AddSender(menu);
    notificator->AddSender(nullptr);
    notificator->RemoveSender(menu);
    Release(menu);
    Release(images);
    EXPECT_EQ(told, u"Images"_s);
}

TEST(PublishedRect, TellsOnlyOfRealChanges) {
    class TPadding : public TqvRect {
    public:
        using TqvRect::TqvRect;
        void AdjustNewRect(TRect& rect) override { rect.Left = std::max(rect.Left, 0); }
    };
    TPadding padding(nullptr);
    int told = 0;
    padding.OnChange = [&](TPersistent&) { ++told; };
    padding.SetLeft(-5);
    padding.SetLeft(0);
    EXPECT_EQ(told, 0);
    padding.SetBottom(7);
    TqvRect copy(nullptr);
    copy.Assign(padding);
    EXPECT_EQ(copy.Rect(), (TRect{0, 0, 0, 7}));
    EXPECT_EQ(told, 1);
    EXPECT_EQ(TqvRect::Info().FindProperty(u"bottom"_s)->Get(copy).ToInt(), 7);
}

}  // namespace

}  // namespace kwv
