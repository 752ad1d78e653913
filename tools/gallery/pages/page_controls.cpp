// Page controls whose style follows the look. The large one has pages to switch, close and dock.
#include "library/pagecontrol/page_control.h"
#include "platform/controls/button.h"
#include "platform/controls/check_buttons.h"
#include "platform/controls/edit.h"
#include "platform/controls/label.h"
#include "platform/windows/form.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {
namespace {

template <class T>
T& PutOnPage(TWinControl& parent, const QString& text, const TRect& bounds) {
    T& control = *Create<T>(&parent);
    control.SetParent(&parent);
    control.SetBounds(bounds);
    control.SetText(text);
    return control;
}

TqvTabSheet& AddPage(TqvPageControl& pages, const QString& caption, const QString& text) {
    TqvTabSheet& page = *Create<TqvTabSheet>(&pages);
    page.SetCaption(caption);
    page.SetPageControl(&pages);
    PutOnPage<TLabel>(page, text, {12, 12, 12, 12});
    return page;
}

void AddSettings(TqvPageControl& pages) {
    TqvTabSheet& port = AddPage(pages, u"&Port"_s, u"Ctrl+Tab turns the page and takes the focus along."_s);
    PutOnPage<TCustomEdit>(port, u"COM1"_s, {12, 40, 132, 61});
    auto& stay = PutOnPage<TCheckBox>(port, u"Refuse to leave or close this page"_s, {12, 72, 280, 90});
    stay.SetParentBackground(true);
    const auto is_held = [box = WeakLink(stay)] { return box && box->Checked() && box->IsShowing(); };
    pages.OnPageChanging = [is_held](TPersistent&, TqvTabSheet*, bool& allow_change) { allow_change = !is_held(); };
    pages.OnCanClose = [is_held](TPersistent&, bool& can_close) { can_close = !is_held(); };

    PutOnPage<TCustomEdit>(AddPage(pages, u"&Signal"_s, u"Frequency in Hz"_s), u"1000"_s, {12, 40, 132, 61});
    AddPage(pages, u"Disabled"_s, {}).SetEnabled(false);
    AddPage(pages, u"扫频"_s, u"This page has a colour of its own."_s).SetColor(clInfoBk);
}

TForm& MakeToolWindow(TqvPageControl& pages) {
    TForm& tools = *Create<TForm>(&pages);
    tools.SetCaption(u"Tools"_s);
    tools.SetBorderStyle(BorderStyle::SizeableToolWindow);
    tools.SetDragKind(DragKind::Dock);
    tools.SetDragMode(DragMode::Automatic);
    const TPoint corner = pages.ClientToScreen({90, 110});
    tools.SetBounds(corner.X, corner.Y, 340, 90);
    PutOnPage<TLabel>(tools,
                      u"Drag the space below onto the pages.\nDrag its tab away, or click it twice, to undock it."_s,
                      {12, 12, 12, 12});
    return tools;
}

}  // namespace

void ShowPageControls(GalleryPage& page) {
    auto& pages = page.Add<TqvPageControl>("Switch, close and dock", 400, 220);
    pages.SetOptions(pages.Options() | TqvPCOption::CloseButton | TqvPCOption::GoDialog);
    pages.SetHotTrack(true);
    pages.SetShowFrame(true);
    pages.DockSite = true;
    AddSettings(pages);

    auto& buttons = page.Add<TCustomControl>("", 400, 25);
    PutOnPage<TButton>(buttons, u"New page"_s, {0, 0, 120, 25}).OnClick = [&pages, count = 0](TPersistent&) mutable {
        pages.SetActivePage(&AddPage(pages, u"Page %1"_s.arg(++count), u"The cross closes this page."_s));
    };
    PutOnPage<TButton>(buttons, u"Window to dock"_s, {130, 0, 250, 25}).OnClick = [&pages](TPersistent&) {
        MakeToolWindow(pages).Show();
    };

    auto& looks = page.Add<TCustomControl>("Its look", 400, int(std::size(Looks)) * 22);
    for (int top = 0; const Look& look : Looks) {
        auto& choice = PutOnPage<TRadioButton>(looks, QLatin1String(look.Name), {0, top, 160, top + 20});
        choice.OnClick = [&pages, &look](TPersistent&) { SetLook(pages.LookAndFeel(), look); };
        choice.SetChecked(look.IsNative);
        top += 22;
    }

    page.BeginColumn();
    for (const Look& look : Looks) {
        auto& sample = page.Add<TqvPageControl>(look.Name, 290, 68);
        SetLook(sample.LookAndFeel(), look);
        sample.SetOptions(pages.Options());
        sample.SetHotTrack(true);
        sample.SetShowFrame(true);
        for (const QString& caption : {u"Port"_s, u"Signal"_s, u"扫频"_s})
            AddPage(sample, caption, u"The page \"%1\""_s.arg(caption));
    }
}

}  // namespace kwv
