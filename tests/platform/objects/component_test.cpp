#include "platform/base/guard.h"
#include "platform/objects/class_info.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// Writes down what it hears, and can do something when it does.
class TWitness : public TComponent {
public:
    explicit TWitness(TComponent* owner) : TComponent(owner) {}
    ~TWitness() override { Log() += Name() + u'~'; }

    static QString& Log() {
        static QString log;
        return log;
    }
    Event<TComponent&> OnRemoval;
    Event<> OnEnd;

protected:
    void BeforeDestruction() override {
        TComponent::BeforeDestruction();
        OnEnd();
    }
    void Notification(TComponent& component, Operation operation) override {
        TComponent::Notification(component, operation);
        if (operation == Operation::Remove && OnRemoval)
            OnRemoval(component);
    }
};

TWitness* MakeNamed(TComponent* owner, const char16_t* name) {
    TWitness* const component = Create<TWitness>(owner);
    component->SetName(QString::fromUtf16(name));
    return component;
}

class Components : public ::testing::Test {
protected:
    Components() { TWitness::Log().clear(); }
};

TEST_F(Components, AreOwnedAndFoundByNameAndDieFromTheInnermost) {
    auto form = Owned<TWitness>(MakeNamed(nullptr, u"Form"));
    TWitness* const panel = MakeNamed(form.get(), u"Panel");
    MakeNamed(panel, u"Edit");
    MakeNamed(form.get(), u"Button");

    EXPECT_EQ(form->FindComponent(u"PANEL"_s), panel);
    EXPECT_EQ(form->FindComponent(u"Edit"_s), nullptr);
    form.reset();
    EXPECT_EQ(TWitness::Log(), u"Button~Edit~Panel~Form~"_s);
}

TEST_F(Components, RefuseNamesThatAreTakenOrNoIdentifiers) {
    const auto form = MakeOwned<TComponent>();
    TWitness* const first = MakeNamed(form.get(), u"First");
    TWitness* const second = MakeNamed(form.get(), u"Second");
    for (const char16_t* name : {u"first", u"2nd", u"a b", u"a-b"})
        EXPECT_THROW(second->SetName(QString::fromUtf16(name)), EComponentError);
    EXPECT_EQ(second->Name(), u"Second"_s);
    first->SetName(u"FIRST"_s);
    EXPECT_EQ(first->Name(), u"FIRST"_s);

    const auto stranger = Owned<TWitness>(MakeNamed(nullptr, u"Second"));
    EXPECT_THROW(form->InsertComponent(*stranger), EComponentError);
    EXPECT_EQ(stranger->Owner(), nullptr);
}

TEST_F(Components, AreMarkedAndUnlinkedBeforeAnyDestructorRuns) {
    auto form = MakeOwned<TWitness>();
    TWitness* const child = MakeNamed(form.get(), u"Child");
    const WeakLink<TWitness> link(form.get());
    bool was_asked = false;
    form->OnEnd = [&] {
        was_asked = true;
        EXPECT_TRUE(child->Is(ComponentState::Destroying));
        EXPECT_FALSE(link);
        EXPECT_FALSE(WeakLink<TWitness>(form.get()));
    };
    form.reset();
    EXPECT_TRUE(was_asked);
}

TEST_F(Components, TellTheirOwnerAndWhoeverAsked) {
    QStringList told;
    const auto form = Owned<TWitness>(MakeNamed(nullptr, u"Form"));
    const auto elsewhere = Owned<TWitness>(MakeNamed(nullptr, u"Elsewhere"));
    TWitness* const sibling = MakeNamed(form.get(), u"Sibling");
    TWitness* const dying = MakeNamed(form.get(), u"Dying");
    for (int times = 0; times < 3; ++times)
        dying->FreeNotification(*elsewhere);
    for (TWitness* listener : {form.get(), elsewhere.get(), sibling})
        listener->OnRemoval = [&told, listener](TComponent& component) {
            told.append(listener->Name() + component.Name());
        };
    Release(dying);
    EXPECT_EQ(told, QStringList({u"ElsewhereDying"_s, u"FormDying"_s}));
}

// Whoever hears of a death may end others: a sibling, itself, the one that dies, or the owner of all of them.
TEST_F(Components, MayReleaseAnyOtherWhenTheyHearOfADeath) {
    for (const char16_t* victim : {u"First", u"Middle", u"Last", u"Dying", u"Form"}) {
        SCOPED_TRACE(QString::fromUtf16(victim).toStdString());
        TWitness* const form = MakeNamed(nullptr, u"Form");
        const WeakLink<TWitness> form_link(form);
        MakeNamed(form, u"First");
        TWitness* const middle = MakeNamed(form, u"Middle");
        MakeNamed(form, u"Last");
        TWitness* const dying = MakeNamed(form, u"Dying");
        dying->FreeNotification(*middle);
        middle->OnRemoval = [form, victim](TComponent&) {
            const QString name = QString::fromUtf16(victim);
            Release(name == form->Name() ? form : form->FindComponent(name));
        };
        Release(dying);
        Release(form_link.Get());
    }
    EXPECT_EQ(TWitness::Log().count(u'~'), 25);
}

TEST_F(Components, LeaveTheirOwnerWhenTheConstructorFails) {
    struct TFailing : TComponent {
        explicit TFailing(TComponent* owner) : TComponent(owner) {
            Create<TWitness>(this);
            throw EInvalidOperation(u"no"_s);
        }
    };
    const auto form = MakeOwned<TComponent>();
    EXPECT_THROW(Create<TFailing>(form.get()), EInvalidOperation);
    EXPECT_TRUE(form->Components().empty());
    EXPECT_EQ(TWitness::Log(), u"~"_s);
}

TEST_F(Components, NameAClassThatForgetsTheInheritedStartOrEnd) {
    struct TNeverStarts : TComponent {
        using TComponent::TComponent;
        void Initialize() override {}
    };
    struct TNeverEnds : TComponent {
        using TComponent::TComponent;
        void BeforeDestruction() override {}
    };
    const auto owner = MakeOwned<TComponent>();
    QString told;
    const ExceptionHandler former = SetExceptionHandler([&](const QString& message) { told += message; });
    Guarded([&] { Create<TNeverStarts>(owner.get()); });
    EXPECT_TRUE(told.contains(u"TNeverStarts overrides Initialize"_s)) << told.toStdString();
    told.clear();
    Release(Create<TNeverEnds>(owner.get()));
    EXPECT_TRUE(told.contains(u"TNeverEnds overrides BeforeDestruction"_s)) << told.toStdString();
    EXPECT_TRUE(owner->Components().empty());
    SetExceptionHandler(former);
}

TEST_F(Components, ThatAreDeletedWithoutReleaseStopTheProgram) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_DEATH(delete Create<TComponent>(nullptr), "Use Release");
}

TEST(Persistents, SayWhatCanNotBeAssigned) {
    const auto component = MakeOwned<TComponent>();
    try {
        component->Assign(TPersistent());
        FAIL();
    } catch (const EConvertError& error) {
        EXPECT_EQ(error.Message(), u"Cannot assign a TPersistent to a TComponent"_s);
    }
}

}  // namespace

}  // namespace kwv
