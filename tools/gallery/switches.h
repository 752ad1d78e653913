// A group of radio buttons or check boxes, one below the other, that change what a page shows.
#pragma once

#include "platform/controls/check_buttons.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/page.h"

namespace kwv {

template <class Sample>
class Switches {
public:
    using Change = std::function<void(Sample&)>;
    // Makes a change to every sample of the page.
    using Apply = std::function<void(const Change&)>;

    Switches(GalleryPage& page, const char* heading, int count, Apply apply)
        : group_(page.Add<TCustomControl>(heading, Width, count * Height)), apply_(std::move(apply)) {}

    TRadioButton& AddChoice(const char* caption, const Change& change) {
        auto& choice = Add<TRadioButton>(caption);
        choice.OnClick = [apply = apply_, change](TPersistent&) { apply(change); };
        return choice;
    }

    TCheckBox& AddOption(const char* caption, const std::function<void(Sample&, bool)>& set) {
        auto& box = Add<TCheckBox>(caption);
        box.OnClick = [apply = apply_, &box, set](TPersistent&) {
            apply([&](Sample& sample) { set(sample, box.Checked()); });
        };
        return box;
    }

private:
    static constexpr int Width = 130, Height = 20;

    template <class Button>
    Button& Add(const char* caption) {
        Button& button = *Create<Button>(&group_);
        button.SetParent(&group_);
        button.SetCaption(QLatin1String(caption));
        button.SetBounds(0, count_++ * Height, Width, Height);
        return button;
    }

    TWinControl& group_;
    Apply apply_;
    int count_ = 0;
};

// One choice for each look. That of the whole program is chosen.
template <class Sample>
void AddLookSwitches(GalleryPage& page, const typename Switches<Sample>::Apply& apply) {
    Switches<Sample> looks(page, "Look", int(std::size(Looks)), apply);
    for (const Look& look : Looks)
        looks.AddChoice(look.Name, [&look](Sample& sample) { SetLook(sample.LookAndFeel(), look); })
            .SetChecked(IsLookOfRoot(look));
}

}  // namespace kwv
