#include "tools/gallery/gallery.h"

#include "tools/gallery/pages.h"

namespace kwv {

TGallery::TGallery(TComponent* owner) : TForm(owner), names_(Create<TqvListBox>(this)) {
    SetCaption(u"Gallery"_s);
    SetClientSize(1080, 520);
    Position = FormPosition::ScreenCenter;
    names_->SetParent(this);
    names_->SetWidth(190);
    names_->SetAlign(Align::Left);
    for (const auto& page : Pages)
        names_->Items().Add(QString::fromUtf8(page.Name));
    names_->OnClick = [this](TPersistent&) { ShowPage(names_->ItemIndex()); };
    ShowPage(0);
}

void TGallery::ShowPage(int index) {
    names_->SetItemIndex(index);
    page_ = MakeOwned<TPanel>();
    page_->SetBevelOuter(PanelBevel::None);
    page_->SetParent(this);
    page_->SetAlign(Align::Client);
    GalleryPage page(*page_);
    Pages[index].Show(page);
}

bool TGallery::ShowPage(const QString& name) {
    const int index = names_->Items().IndexOf(name);
    if (index >= 0)
        ShowPage(index);
    return index >= 0;
}

}  // namespace kwv
