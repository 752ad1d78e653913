// Styles and their repository: what counts as assigned, and what a form stores of it.
#include "library/foundation/styles/style.h"

#include "library/foundation/start_up.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

class TStyledForm : public TComponent {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TStyledForm>("TStyledForm", TComponent::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }

    TqvStyle& Style(const QString& name) const { return dynamic_cast<TqvStyle&>(*FindComponent(name)); }
};

class StoredStyles : public ::testing::Test {
protected:
    const StartUp start_up{LibraryFoundationStartUp()};
    Owned<TStyledForm> form = MakeOwned<TStyledForm>();
};

constexpr auto Bitmap = TqvStyleValue::Bitmap, Color = TqvStyleValue::Color, Font = TqvStyleValue::Font,
               TextColor = TqvStyleValue::TextColor;

}  // namespace

TEST(Style, CountsWhatWasAssigned) {
    const auto style = MakeOwned<TqvStyle>();
    int changes = 0;
    const Listening listening = style->Changed.Add([&] { ++changes; });
    style->SetColor(clRed);
    style->SetColor(clRed);
    style->SetFont(style->Font());
    style->Bitmap() = TBitmap(2, 2);
    EXPECT_EQ(style->AssignedValues(), Color | Font | Bitmap);
    EXPECT_EQ(changes, 3);

    style->SetAssignedValues({});
    style->SetColor(clRed);
    EXPECT_EQ(style->AssignedValues(), Color) << "the same colour again";
    EXPECT_EQ(changes, 5);
    style->SetAssignedValues(Bitmap | Color | TextColor);
    style->SetColor(clDefault);
    style->Bitmap() = TBitmap();
    EXPECT_EQ(style->AssignedValues(), TextColor);

    style->SetTextColor(clBlue);
    const auto copy = MakeOwned<TqvStyle>();
    copy->SetColor(clRed);
    copy->Assign(*style);
    EXPECT_EQ(copy->AssignedValues(), TextColor);
    EXPECT_EQ(copy->TextColor(), clBlue);
    copy->RestoreDefaults();
    EXPECT_EQ(copy->AssignedValues(), TqvStyleValues());
    EXPECT_EQ(copy->TextColor(), clDefault);
}

TEST_F(StoredStyles, ComeBackWithTheirRepository) {
    auto* const repository = Create<TqvStyleRepository>(form.get());
    repository->SetName(u"Repository"_s);
    auto* const style = repository->New<TqvStyle>(form.get());
    style->SetName(u"Loud"_s);
    style->SetColor(clRed);
    style->Bitmap() = TBitmap(3, 2);
    repository->New<TqvStyle>()->SetName(u"NotOfTheForm"_s);
    const QString text = WriteComponent(*form);
    EXPECT_FALSE(text.contains(u"Font")) << text.toStdString();
    EXPECT_FALSE(text.contains(u"NotOfTheForm"));

    const auto read = MakeOwned<TStyledForm>();
    ReadComponent(text, *read);
    const TqvStyle& loud = read->Style(u"Loud"_s);
    EXPECT_EQ(loud.AssignedValues(), Color | Bitmap);
    EXPECT_EQ(loud.Color(), clRed);
    EXPECT_EQ(loud.Bitmap().Width(), 3);
    EXPECT_EQ(loud.Repository(), read->FindComponent(u"Repository"_s));
    EXPECT_EQ(WriteComponent(*read), text);

    // An inherited form says what is different, and that may be "nothing is assigned".
    const auto inherited = MakeOwned<TStyledForm>();
    ReadComponent(text, *inherited);
    inherited->Style(u"Loud"_s).SetAssignedValues(Color);
    inherited->Style(u"Loud"_s).SetColor(clBlue);
    const QString differences = WriteComponent(*inherited, read.get());
    EXPECT_FALSE(differences.contains(u"Data")) << differences.toStdString();
    const auto both = MakeOwned<TStyledForm>();
    ReadComponent(text + differences, *both);
    EXPECT_EQ(both->Style(u"Loud"_s).AssignedValues(), Color);
    EXPECT_EQ(both->Style(u"Loud"_s).Color(), clBlue);

    const WeakLink<TqvStyle> alive(style);
    Release(repository);
    EXPECT_FALSE(alive);
}

TEST_F(StoredStyles, FontsKeepTheirSizeOnTheScreen) {
    const QString text = uR"(
object Form: TStyledForm
  object Repository: TqvStyleRepository
    Scalable = True
    PixelsPerInch = 120
    object Title: TqvStyle
      AssignedValues = [svFont]
      Font.Height = -15
    end
    object Plain: TqvStyle
      Color = clRed
    end
  end
end
inherited Form: TStyledForm
  inherited Repository: TqvStyleRepository
    inherited Title: TqvStyle
      Color = clBlue
    end
  end
end
)"_s;
    ReadComponent(text, *form);
    EXPECT_EQ(form->Style(u"Title"_s).Font().Height, -12) << "once, though it is read twice";
    EXPECT_EQ(form->Style(u"Plain"_s).AssignedValues(), Color);
    EXPECT_EQ(form->Style(u"Plain"_s).Font(), TFont());
}

}  // namespace kwv
