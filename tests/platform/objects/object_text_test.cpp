// Component trees written as text and read again.
#include "platform/base/stream.h"
#include "platform/controls/panel.h"
#include "platform/objects/class_info.h"
#include "platform/objects/collection.h"
#include "platform/objects/object_text.h"
#include "platform/objects/string_list.h"
#include "platform/windows/form.h"
#include "platform/windows/timer.h"

#include <gtest/gtest.h>

namespace kwv {

enum class Side { Left, Right };
template <>
struct NamesOf<Side> {
    static constexpr const char* Names[] = {"sdLeft", "sdRight"};
};
enum class Day { Monday = 1, Tuesday = 2, Wednesday = 4 };
template <>
struct NamesOf<Day> {
    static constexpr const char* Names[] = {"dyMonday", "dyTuesday", "dyWednesday"};
};

namespace {

class TColumn : public TCollectionItem {
public:
    using TCollectionItem::TCollectionItem;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TColumn>("TColumn", TCollectionItem::Info())
                                          .Field("Title", &TColumn::Title, QString())
                                          .Field("Share", &TColumn::Share, 1.0)
                                          .Reference("Partner", &TColumn::Partner, &TColumn::SetPartner);
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override { CopyProperties(source, *this); }

    TComponent* Partner() const { return partner_; }
    void SetPartner(TComponent* value) { partner_ = value; }

    QString Title;
    double Share = 1;

private:
    TComponent* partner_ = nullptr;
};

// A component with a property of every kind. Boxes stand in a tree of their own, whoever owns them.
class TBox : public TComponent {
public:
    explicit TBox(TComponent* owner) : TComponent(owner) {}
    ~TBox() override {
        if (parent_)
            std::erase(parent_->boxes_, this);
    }

    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TBox>("TBox", TComponent::Info())
                                          .Property("Width", &TBox::Width, &TBox::SetWidth, 10)
                                          .Reference("Friend", &TBox::Friend, &TBox::SetFriend)
                                          .Field("Caption", &TBox::Caption, u"box"_s)
                                          .Field("Scale", &TBox::Scale, 1.0)
                                          .Field("Visible", &TBox::Visible, true)
                                          .Field("Color", &TBox::Color, clBtnFace)
                                          .Field("Cursor", &TBox::Cursor, 0)
                                          .As(PropertyKind::Cursor)
                                          .Field("Side", &TBox::At, Side::Left)
                                          .Field("Days", &TBox::Days, Day::Monday)
                                          .Field("Font", &TBox::Font)
                                          .Stored(&TBox::HasFont)
                                          .Field("Value", &TBox::Value, Variant::Null())
                                          .Object("Lines", &TBox::Lines)
                                          .Object("Columns", &TBox::Columns)
                                          .Event("OnCheck", &TBox::OnCheck);
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }

    void DefineProperties(ExtraEntries& entries) override {
        const auto* const ancestor = dynamic_cast<const TBox*>(entries.Ancestor());
        entries.Value(
            u"ZeroScale"_s, [this](const Variant&) { Scale = 0; }, [] { return Variant(true); },
            Scale == 0 && !(ancestor && ancestor->Scale == 0));
        entries.Binary(
            u"Picture"_s, [this](TStream& stream) { Picture = stream.ReadBytes(stream.Left()); },
            [this](TStream& stream) { stream.WriteBytes(Picture); },
            ancestor ? Picture != ancestor->Picture : !Picture.isEmpty());
        entries.Value(u"OldWidth"_s, [this](const Variant& value) { SetWidth(value.ToInt() * 2); }, {}, false);
    }

    int Width() const { return width_; }
    void SetWidth(int value) {
        if (value < 0)
            throw EInvalidOperation(u"too small"_s);
        width_ = value;
        Seen += u"Width "_s;
    }
    TBox* Friend() const { return friend_.Get(); }
    void SetFriend(TBox* value) {
        friend_ = value;
        Seen += u"Friend "_s;
    }
    bool HasFont() const { return Font != TFont(); }
    TStringList& Lines() { return lines_; }
    TCollection& Columns() { return columns_; }
    TColumn& Column(int index) { return static_cast<TColumn&>(columns_.Item(index)); }

    TComponent* GetParentComponent() const override { return parent_; }
    void SetParentComponent(TComponent* parent) override {
        if (parent->Name() == u"Closed"_s)
            throw EAbort();
        parent_ = dynamic_cast<TBox*>(parent);
        parent_->boxes_.push_back(this);
    }
    void SetChildOrder(TComponent& child, int order) override {
        std::erase(boxes_, &child);
        boxes_.insert(boxes_.begin() + order, dynamic_cast<TBox*>(&child));
    }
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override {
        TComponent::GetChildren(report, root);
        for (TBox* box : boxes_)
            report(*box);
    }

    QString Seen;  // what ran, in its order
    QString Caption = u"box"_s;
    double Scale = 1;
    bool Visible = true;
    TColor Color = clBtnFace;
    int Cursor = 0;
    Side At = Side::Left;
    QFlags<Day> Days = Day::Monday;
    TFont Font;
    Variant Value = Variant::Null();
    QByteArray Picture;
    Event<int& /*value*/> OnCheck;

protected:
    void Loaded() override {
        TComponent::Loaded();
        Seen += u"Loaded "_s;
        if (Owner())
            dynamic_cast<TBox*>(Owner())->Seen += Name() + u' ';
    }

private:
    int width_ = 10;
    WeakLink<TBox> friend_;
    TStringList lines_;
    TCollection columns_{this, TColumn::Info(), [](TCollection* all) { return std::make_unique<TColumn>(all); }};
    TBox* parent_ = nullptr;
    std::vector<TBox*> boxes_;
};

const QString WholeForm = QStringLiteral(R"(object Form: TBox
  Width = 300
  Friend = Inner
  Caption = 'It''s'#13#10'端口'
  Scale = 0.1
  Visible = False
  Color = clWindow
  Cursor = crHourGlass
  Side = sdRight
  Days = [dyMonday, dyWednesday]
  Font.Charset = 1
  Font.Color = $00123456
  Font.Height = -20
  Font.Name = 'Boxes'
  Font.Style.Bold = True
  Font.Style.Italic = False
  Font.Style.Underline = False
  Font.Style.StrikeOut = False
  Font.Angle = 0
  Value = (
    Byte(5)
    -1.5
    Date(43831.25)
    {00FF}
  )
  Lines.Strings = (
    'one'
    ''
  )
  Columns = <
    item
      Title = 'First'
      Partner = Form
    end
    item
      Share = 2.5
    end
  >
  OnCheck = CheckAll
  Picture = {
    000102030405060708090A0B0C0D0E0F101112131415161718191A1B1C1D1E1F
    2021
  }
  object Outer: TBox
    ZeroScale = True
    object Inner: TBox
      Friend = Outer
    end
  end
  object Last: TBox
    Tag = 7
  end
end
)");

class StoredForms : public ::testing::Test {
protected:
    StoredForms() { RegisterClass(TBox::Info()); }
    ~StoredForms() override { UnregisterClass(TBox::Info()); }

    Owned<TBox> Read(const QString& text) {
        auto form = MakeOwned<TBox>();
        ReadComponent(text, *form, handlers_);
        return form;
    }
    HandlerTable handlers_{{u"CheckAll"_s, Event<int&>([](int& value) { value = 42; })},
                           {u"Click"_s, TNotifyEvent([](TPersistent&) {})}};
};

TEST_F(StoredForms, ComeBackAsTheyWereWritten) {
    const auto form = Read(WholeForm);
    EXPECT_EQ(WriteComponent(*form).toStdString(), WholeForm.toStdString());

    TBox& inner = *form->Friend();
    EXPECT_EQ(inner.Friend()->Name(), u"Outer"_s);
    EXPECT_EQ(inner.GetParentComponent(), inner.Friend());
    EXPECT_EQ(form->Caption, u"It's\r\n端口"_s);
    EXPECT_EQ(form->Column(0).Partner(), form.get());
    EXPECT_TRUE(form->Value.ToArray()[0].IsSameAs(std::uint8_t(5)));
    int value = 0;
    form->OnCheck(value);
    EXPECT_EQ(value, 42);
    EXPECT_EQ(form->State(), ComponentStates());
}

TEST_F(StoredForms, AreReadInTheirOrderThenReferencesThenLoadedFromTheInside) {
    const auto form = Read(uR"(object Form: TBox
        Friend = Inner
        object Outer: TBox
            object Inner: TBox
            end
        end
        object Last: TBox
        end
        Width = 5
        OldWidth = 4
    end)"_s);
    EXPECT_EQ(form->Seen, u"Width Width Friend Inner Outer Last Loaded "_s);
    EXPECT_EQ(form->Width(), 8);
}

TEST_F(StoredForms, LeaveOutDefaultsZerosEmptyTextsAndWhatHasNoName) {
    const auto form = MakeOwned<TBox>();
    TBox* const nameless = Create<TBox>(form.get());
    nameless->Transient = true;
    form->SetFriend(nameless);
    form->Caption.clear();
    form->OnCheck = [](int&) {};
    EXPECT_EQ(WriteComponent(*form), u"object TBox\nend\n"_s);
}

TEST_F(StoredForms, ThatInheritHoldOnlyTheirDifferences) {
    const auto ancestor = Read(WholeForm);
    const auto form = Read(WholeForm);
    form->SetName(u"Child"_s);
    EXPECT_EQ(WriteComponent(*form, ancestor.get()).toStdString(), "inherited Child: TBox\nend\n");

    form->Caption.clear();
    form->Color = clBtnFace;
    form->Columns().Clear();
    form->OnCheck = nullptr;
    form->Friend()->SetFriend(nullptr);
    TBox* const added = Create<TBox>(form.get());
    added->SetName(u"Added"_s);
    added->SetParentComponent(form->FindComponent(u"Outer"_s));
    const QString differences = uR"(inherited Child: TBox
  Caption = ''
  Color = clBtnFace
  Columns = <>
  OnCheck = Null
  inherited Outer: TBox
    inherited Inner: TBox
      Friend = Null
    end
    object Added: TBox
    end
  end
end
)"_s;
    EXPECT_EQ(WriteComponent(*form, ancestor.get()).toStdString(), differences.toStdString());

    added->SetName({});  // would be read as one more each time
    EXPECT_THROW(WriteComponent(*form, ancestor.get()), EWriteError);
    added->SetName(u"Added"_s);
    const auto again = Read(WholeForm + differences);
    EXPECT_EQ(WriteComponent(*again).toStdString(), WriteComponent(*form).toStdString());
    EXPECT_EQ(again->Seen.count(u"Loaded"_s), 1);
    EXPECT_TRUE(again->FindComponent(u"Inner"_s)->Is(ComponentState::Inherited));
    EXPECT_FALSE(again->FindComponent(u"Added"_s)->Is(ComponentState::Inherited));
}

TEST_F(StoredForms, KeepTheOrderOfChildrenThatAnInheritedFormHasMoved) {
    const QString text = u"object Form: TBox object A: TBox end object B: TBox end end\n"_s;
    const auto ancestor = Read(text);
    const auto form = Read(text);
    TBox* const added = Create<TBox>(form.get());
    added->SetName(u"C"_s);
    added->SetParentComponent(form.get());
    form->SetChildOrder(*added, 1);
    const auto again = Read(text + WriteComponent(*form, ancestor.get()));
    EXPECT_EQ(WriteComponent(*again).toStdString(), WriteComponent(*form).toStdString());
}

TEST_F(StoredForms, FindWhatIsNamedLikeAValue) {
    const auto form = Read(u"object Form: TBox Friend = Empty object Empty: TBox end end"_s);
    EXPECT_EQ(form->Friend(), form->FindComponent(u"Empty"_s));
}

TEST_F(StoredForms, ThatAreCutOffAnywhereRaiseWithTheLineAndTouchNothing) {
    const QString whole = WholeForm.trimmed();
    const auto form = MakeOwned<TBox>();
    for (qsizetype length = 0; length < whole.size(); ++length) {
        const QString text = whole.left(length);
        try {
            ReadComponent(text, *form, handlers_);
            ADD_FAILURE() << "was read: " << text.toStdString();
        } catch (const EReadError& error) {
            EXPECT_LE(error.Message().section(u' ', 1, 1).chopped(1).toInt(), text.count(u'\n') + 1);
            EXPECT_TRUE(error.Message().startsWith(u"Line "_s));
        }
    }
    EXPECT_EQ(WriteComponent(*form), u"object TBox\nend\n"_s);
}

TEST_F(StoredForms, SayWhatIsWrongInWhichLineAndTakeBackWhatTheyMade) {
    const struct {
        const char* Text;
        const char* Message;
    } cases[] = {
        {"Widht = 5", "Line 3: A TBox has no property Widht"},
        {"Width = -1", "Line 3: too small"},
        {"Width = 99999999999", "Line 3: 99999999999 is out of range"},
        {"Side = sdTop", "Line 3: Side needs one of its names"},
        {"Side = 9", "Line 3: Side needs one of its names"},
        {"Days = [sdLeft]", "Line 3: sdLeft is not a member of Days"},
        {"Caption = [a]", "Line 3: A value of this form doesn't fit here"},
        {"Columns = < item\nTitle = 'x' Title = clRed end >", "Line 4: A value of this form doesn't fit here"},
        {"Friend = Nobody", "Line 3: There is no component Nobody"},
        {"OnCheck = Nobody", "Line 3: There is no handler Nobody"},
        {"OnCheck = Click", "Line 3: The handler Click takes other arguments"},
        {"object First: TBox end", "Line 3: There is already a component named First"},
        {"object X: TColumn end", "Line 3: There is no component class TColumn"},
        {"inherited X: TBox end", "Line 3: The ancestor has no TBox named X"},
        {"Value = Byte(-1.5)", "Line 3: -1.5 can't be converted to Byte"},
        {"Value = {0}", "Line 3: Bytes need two hexadecimal digits each"},
    };
    for (const auto& [text, message] : cases) {
        const auto form = MakeOwned<TBox>();
        try {
            ReadComponent(QStringLiteral("object Form: TBox\nobject First: TBox end\n%1 end").arg(QLatin1String(text)),
                          *form, handlers_);
            ADD_FAILURE() << text;
        } catch (const EReadError& error) {
            EXPECT_EQ(error.Message().toStdString(), message);
        }
        EXPECT_TRUE(form->Components().empty()) << text;
        EXPECT_EQ(form->State(), ComponentStates()) << text;
    }
}

TEST_F(StoredForms, RefuseWhatIsNestedWithoutEnd) {
    for (const char16_t* opening : {u"object TBox ", u"Value = (((((((((( ", u"Columns = < item "}) {
        const QString text = u"object TBox "_s + QString::fromUtf16(opening).repeated(200000);
        EXPECT_THROW(Read(text), EReadError);
    }
}

TEST_F(StoredForms, AreNotReadFurtherWhenAChildRefusesItsParent) {
    const auto form = MakeOwned<TBox>();
    EXPECT_THROW(ReadComponent(u"object Closed: TBox object TBox end end"_s, *form), EAbort);
    EXPECT_TRUE(form->Components().empty());
}

TEST(RealForms, KeepTheirControlsAndWhatHasNoPlaceInTheWindow) {
    const QString text = uR"(object Form: TForm
  Left = 0
  Top = 0
  Width = 320
  Height = 240
  Caption = 'Ports'
  Font.Charset = 1
  Font.Color = clWindowText
  Font.Height = -14
  Font.Name = 'Boxes'
  Font.Style.Bold = False
  Font.Style.Italic = False
  Font.Style.Underline = False
  Font.Style.StrikeOut = False
  Font.Angle = 0
  object Clock: TTimer
    Interval = 40
  end
  object Panel: TWinControl
    Left = 8
    Top = 8
    Width = 100
    Height = 50
    TabOrder = 0
    object Inner: TWinControl
      Left = 1
      Top = 2
      Width = 3
      Height = 4
      TabOrder = 0
    end
  end
end
)"_s;
    RegisterClass(TTimer::Info());
    RegisterClass(TWinControl::Info());
    const auto form = MakeOwned<TForm>();
    ReadComponent(text, *form);
    EXPECT_EQ(WriteComponent(*form).toStdString(), text.toStdString());
    UnregisterClass(TTimer::Info());
    UnregisterClass(TWinControl::Info());
}

// The first panel fills the form until the second one is read.
TEST(RealForms, LeaveAnchoredControlsWhereTheyWere) {
    RegisterClass(TPanel::Info());
    const auto form = MakeOwned<TForm>();
    ReadComponent(uR"(object Form: TForm
  Width = 300
  Height = 200
  object Fill: TPanel
    Width = 200
    Height = 200
    Align = alClient
    object Corner: TPanel
      Left = 150
      Top = 150
      Width = 40
      Height = 40
      Anchors = [akRight, akBottom]
    end
  end
  object Side: TPanel
    Left = 200
    Width = 100
    Height = 200
    Align = alRight
  end
end)"_s,
                  *form);
    const auto* const corner = dynamic_cast<TPanel*>(form->FindComponent(u"Corner"_s));
    EXPECT_EQ(corner->BoundsRect(), (TRect{150, 150, 190, 190}));
    form->SetWidth(350);
    EXPECT_EQ(corner->Left(), 200);
    UnregisterClass(TPanel::Info());
}

TEST(RealForms, ThatInheritKeepParentsAndWhatComesFromThem) {
    RegisterClass(TPanel::Info());
    const QString text = uR"(object Form: TForm
  object Outer: TPanel
    object Inner: TPanel
    end
    object Moved: TPanel
    end
  end
  object Other: TPanel
  end
end
)"_s;
    const auto ancestor = MakeOwned<TForm>(), form = MakeOwned<TForm>(), again = MakeOwned<TForm>();
    ReadComponent(text, *ancestor);
    ReadComponent(text, *form);
    const auto panel = [](const Owned<TForm>& of, const QString& name) {
        return dynamic_cast<TPanel*>(of->FindComponent(name));
    };
    panel(form, u"Outer"_s)->SetColor(clRed);
    panel(form, u"Moved"_s)->SetParent(panel(form, u"Other"_s));
    ReadComponent(text + WriteComponent(*form, ancestor.get()), *again);
    EXPECT_EQ(WriteComponent(*again).toStdString(), WriteComponent(*form).toStdString());
    panel(again, u"Outer"_s)->SetColor(clBlue);
    EXPECT_EQ(panel(again, u"Inner"_s)->Color(), clBlue) << "it still follows";
    UnregisterClass(TPanel::Info());
}

TEST(RealForms, AreAlignedAlsoWhenTheReadingFails) {
    const auto form = MakeOwned<TForm>();
    auto* const fill = Create<TPanel>(form.get());
    fill->SetParent(form.get());
    fill->SetAlign(Align::Client);
    EXPECT_THROW(ReadComponent(u"object Form: TForm\n  Width = 500\n  Nonsense = 1\nend"_s, *form), EReadError);
    EXPECT_EQ(fill->Width(), 500);
}

TEST(Properties, AreCopiedWithTheirParts) {
    const auto source = MakeOwned<TBox>(), target = MakeOwned<TBox>();
    source->Font.Height = -30;
    source->Lines().Add(u"line"_s);
    source->Columns().Add();
    source->Column(0).Title = u"title"_s;
    source->SetFriend(target.get());
    CopyProperties(*source, *target);
    EXPECT_EQ(target->Font.Height, -30);
    EXPECT_EQ(target->Lines().Text(), u"line\r\n"_s);
    EXPECT_EQ(target->Column(0).Title, u"title"_s);
    EXPECT_EQ(target->Friend(), target.get());
}

// An inspector hands over what was typed.
TEST(Properties, RefuseNumbersThatStandForNoMember) {
    const auto box = MakeOwned<TBox>();
    for (const auto& [name, number] : {std::pair("Side", -1), {"Side", 2}, {"Side", 256}, {"Days", -1}, {"Days", 8}})
        EXPECT_THROW(TBox::Info().FindProperty(QLatin1String(name))->Set(*box, number), EPropertyConvertError)
            << name << " " << number;
    TBox::Info().FindProperty(u"Days"_s)->Set(*box, 7);
    EXPECT_EQ(box->Days.toInt(), 7);
}

TEST(Classes, HideAndReplaceWhatTheirAncestorsPublish) {
    struct TSmallBox : TBox {
        using TBox::TBox;
    };
    static const ClassInfo info =
        Describe<TSmallBox>("TSmallBox", TBox::Info()).Property("Width", &TBox::Width, &TBox::SetWidth, 3).Hide("Font");
    EXPECT_EQ(info.FindProperty(u"font.height"_s), nullptr);
    EXPECT_EQ(info.FindProperty(u"WIDTH"_s)->Default.ToInt(), 3);
    EXPECT_EQ(info.Properties().size(), TBox::Info().Properties().size() - 9);
    EXPECT_TRUE(info.InheritsFrom(TPersistent::Info()));
}

}  // namespace

}  // namespace kwv
