// Who uses which style: an object's numbered parts, style sheets, and how a part is drawn in the end.
#include "library/foundation/styles/style_sheet.h"

#include "library/foundation/start_up.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::UnorderedElementsAre;

namespace {

enum { Header, Rows, Footer };

struct TRow : TqvStyleSubject {
    bool IsOdd = false;
};

class TViewStyles : public TqvStyles {
public:
    using TqvStyles::ResolvesBitmaps;
    using TqvStyles::TqvStyles;

    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<TViewStyles>("TViewStyles", TqvStyles::Info())
                .Reference("Header", &TViewStyles::StyleAt<Header>, &TViewStyles::SetStyleAt<Header>)
                .Reference("Rows", &TViewStyles::StyleAt<Rows>, &TViewStyles::SetStyleAt<Rows>);
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }

    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override {
        TqvStyleAttributes attributes = TqvStyles::GetDefaultAttributes(index, subject);
        const auto* const row = dynamic_cast<const TRow*>(subject);
        attributes.Color = row && row->IsOdd ? clSilver : clWhite;
        attributes.Font = DefaultFont;
        return attributes;
    }
    TFont DefaultFont;

    std::vector<int> TakeChanges() { return std::exchange(changes_, {}); }

protected:
    void ItemChanged(int index) override { changes_.push_back(index); }

private:
    std::vector<int> changes_;
};

class TViewStyleSheet : public TqvCustomStyleSheet {
public:
    using TqvCustomStyleSheet::TqvCustomStyleSheet;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TViewStyleSheet>("TViewStyleSheet", TqvCustomStyleSheet::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }

protected:
    std::unique_ptr<TqvStyles> MakeStyles() override { return std::make_unique<TViewStyles>(this); }
};

class TView : public TComponent {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TView>("TView", TComponent::Info()).Object("Styles", &TView::Styles);
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TViewStyles& Styles() { return styles_; }

private:
    TViewStyles styles_{this};
};

class TInheritedView : public TView {
public:
    using TView::TView;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TInheritedView>("TInheritedView", TView::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
};

class Styles : public ::testing::Test {
protected:
    template <class T>
    T* Add(const QString& name, TComponent* owner = nullptr) {
        T* const component = Create<T>(owner ? owner : form.get());
        component->SetName(name);
        return component;
    }

    Owned<TComponent> form = MakeOwned<TComponent>();
    TView* view = Add<TView>(u"View"_s);
    TViewStyles& styles = view->Styles();
    TqvStyle *red = Add<TqvStyle>(u"Red"_s), *blue = Add<TqvStyle>(u"Blue"_s);
    TViewStyleSheet *sheet = Add<TViewStyleSheet>(u"Sheet"_s), *base = Add<TViewStyleSheet>(u"Base"_s);
};

}  // namespace

TEST_F(Styles, AreOwnOnesOrThoseOfTheSheets) {
    base->Styles().SetStyle(Footer, red);
    sheet->Styles().SetStyleSheet(base);
    sheet->Styles().SetStyle(Header, red);
    styles.SetStyleSheet(sheet);
    EXPECT_THAT(styles.TakeChanges(), ElementsAre(Header, Footer));
    EXPECT_EQ(styles.GetStyle(Footer), red);

    styles.SetStyle(Header, red);
    EXPECT_THAT(styles.TakeChanges(), IsEmpty());
    base->Styles().SetStyle(Rows, blue);
    sheet->Styles().SetStyle(Header, blue);
    EXPECT_THAT(styles.TakeChanges(), ElementsAre(Rows, Header));
    EXPECT_EQ(styles.GetStyle(Header), blue) << "the same style again was no own one";

    styles.SetStyle(Header, red);
    styles.SetStyle(Rows, red);
    styles.Clear();
    EXPECT_EQ(styles.GetStyle(Header), blue);
    EXPECT_THAT(styles.TakeChanges(), ElementsAre(Header, Rows, Header, Rows));
}

TEST_F(Styles, RefuseSheetsThatDontFit) {
    class TOtherSheet : public TViewStyleSheet {
        using TViewStyleSheet::TViewStyleSheet;
        std::unique_ptr<TqvStyles> MakeStyles() override { return std::make_unique<TqvStyles>(this); }
    };
    styles.SetStyleSheet(Add<TOtherSheet>(u"Other"_s));
    EXPECT_EQ(styles.StyleSheet(), nullptr);
    sheet->Styles().SetStyleSheet(base);
    base->Styles().SetStyleSheet(sheet);
    base->Styles().SetStyleSheet(base);
    EXPECT_EQ(base->Styles().StyleSheet(), nullptr);
}

TEST_F(Styles, HearOfChangesAndDeaths) {
    sheet->Styles().SetStyle(Header, red);
    sheet->Styles().SetStyle(Footer, red);
    styles.SetStyleSheet(sheet);
    styles.SetStyle(Rows, red);
    styles.TakeChanges();
    red->SetColor(clRed);
    EXPECT_THAT(styles.TakeChanges(), UnorderedElementsAre(Header, Rows, Footer));

    styles.SetStyle(Rows, blue);
    sheet->Styles().SetStyle(Footer, blue);
    styles.TakeChanges();
    red->SetColor(clMaroon);
    EXPECT_THAT(styles.TakeChanges(), ElementsAre(Header));

    styles.SetStyle(Rows, red);
    styles.TakeChanges();
    Release(red);
    EXPECT_THAT(styles.TakeChanges(), UnorderedElementsAre(Header, Rows));
    EXPECT_THAT(styles.AssignedIndexes(), ElementsAre(Footer));
    EXPECT_EQ(styles.GetStyle(Rows), nullptr);

    Release(sheet);
    EXPECT_THAT(styles.TakeChanges(), ElementsAre(Footer));
    EXPECT_EQ(styles.StyleSheet(), nullptr);
    EXPECT_EQ(styles.GetStyle(Footer), nullptr);
    Release(view);
    blue->SetColor(clBlue);
}

TEST_F(Styles, InInheritedFormsAreThoseOfTheFormItself) {
    const auto ancestor = MakeOwned<TView>();
    const auto inherited = MakeOwned<TInheritedView>();
    TqvStyle* const theirs = Add<TqvStyle>(u"Loud"_s, ancestor.get());
    TqvStyle* const quiet = Add<TqvStyle>(u"Quiet"_s, ancestor.get());
    TqvStyle* const ours = Add<TqvStyle>(u"loud"_s, inherited.get());
    Add<TComponent>(u"Quiet"_s, inherited.get());
    TqvStyles& of_sheet = Add<TViewStyleSheet>(u"Sheet"_s, inherited.get())->Styles();
    of_sheet.SetStyle(Header, theirs);
    EXPECT_EQ(of_sheet.GetStyle(Header), ours);
    of_sheet.SetStyle(Header, quiet);
    EXPECT_EQ(of_sheet.GetStyle(Header), quiet) << "what has its name here is no style";
    of_sheet.SetStyle(Header, red);
    EXPECT_EQ(of_sheet.GetStyle(Header), red) << "of an unrelated form";
}

TEST_F(Styles, GiveEachValueFromTheNearestPlace) {
    TFont bold;
    bold.Style.Bold = true;
    red->SetColor(clRed);
    red->SetFont(bold);
    red->Bitmap() = TBitmap(1, 1);
    blue->SetTextColor(clBlue);
    styles.SetStyle(Header, red);
    const TqvStyleAttributes header = styles.ResolveAttributes(Header, nullptr, blue);
    EXPECT_EQ(header.Color, clRed);
    EXPECT_EQ(header.Font, bold);
    EXPECT_EQ(header.TextColor, clBlue);
    EXPECT_EQ(header.Bitmap, nullptr);
    styles.ResolvesBitmaps = true;
    EXPECT_EQ(styles.ResolveAttributes(Header).Bitmap, &red->Bitmap());
    EXPECT_EQ(styles.GetAssignedBitmap(Header), &red->Bitmap());
    EXPECT_EQ(styles.GetAssignedBitmap(Rows), nullptr);

    TRow odd;
    odd.IsOdd = true;
    EXPECT_EQ(styles.ResolveAttributes(Rows).Color, clWhite);
    EXPECT_EQ(styles.ResolveAttributes(Rows, &odd).Color, clSilver);

    styles.TakeChanges();
    styles.DefaultFont = bold;
    styles.HandleDefaultFontChange(bold);
    EXPECT_THAT(styles.TakeChanges(), ElementsAre(Rows)) << "the header has a font of its own";
}

TEST_F(Styles, AreStoredAsReferences) {
    const StartUp start_up(LibraryFoundationStartUp());
    RegisterClass(TView::Info());
    RegisterClass(TViewStyleSheet::Info());
    sheet->Styles().SetStyle(Header, red);
    sheet->SetCaption(u"Plain"_s);
    styles.SetStyleSheet(sheet);
    styles.SetStyle(Rows, blue);
    const QString text = WriteComponent(*form);
    EXPECT_EQ(text.count(u"Styles.Header = Red"_s), 1) << text.toStdString();

    const auto read = MakeOwned<TComponent>();
    ReadComponent(text, *read);
    TViewStyles& read_styles = dynamic_cast<TView&>(*read->FindComponent(u"View"_s)).Styles();
    EXPECT_EQ(read_styles.GetStyle(Header), read->FindComponent(u"Red"_s));
    EXPECT_EQ(read_styles.GetStyle(Rows), read->FindComponent(u"Blue"_s));
    EXPECT_EQ(read_styles.StyleSheet()->Caption(), u"Plain"_s);
    EXPECT_EQ(dynamic_cast<TViewStyleSheet&>(*read->FindComponent(u"Base"_s)).Caption(), u"Base"_s);
    EXPECT_EQ(WriteComponent(*read), text);

    styles.SetStyle(Rows, nullptr);
    sheet->Styles().SetStyle(Header, blue);
    const auto both = MakeOwned<TComponent>();
    ReadComponent(text + WriteComponent(*form, read.get()), *both);
    const TViewStyles& changed = dynamic_cast<TView&>(*both->FindComponent(u"View"_s)).Styles();
    EXPECT_EQ(changed.GetStyle(Header), both->FindComponent(u"Blue"_s));
    EXPECT_EQ(changed.GetStyle(Rows), nullptr);
    UnregisterClass(TViewStyleSheet::Info());
    UnregisterClass(TView::Info());
}

}  // namespace kwv
