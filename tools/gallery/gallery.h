// The window of the gallery: the list of its pages, and the one that is chosen.
#pragma once

#include "library/editors/list_box/styled_list_box.h"
#include "platform/controls/panel.h"
#include "platform/windows/form.h"

namespace kwv {

class TGallery : public TForm {
public:
    explicit TGallery(TComponent* owner = nullptr);

    void ShowPage(int index);
    bool ShowPage(const QString& name);  // false: there is none

private:
    TqvListBox* names_;
    Owned<TPanel> page_;
};

}  // namespace kwv
