// The sixteen buttons of a record navigator as settings: which are shown, which are enabled, and what a click does.
//
//     view.OptionsView().SetNavigator(true);
//     view.NavigatorButtons().Append().SetVisible(true);
#pragma once

#include "library/foundation/drawing/glyphs.h"
#include "library/grid/navigator/navigator_interfaces.h"

#include <array>

namespace kwv {

class TqvNavigatorButton : public TPersistent {
public:
    TqvNavigatorButton(TqvCustomNavigatorButtons& buttons, TqvNavigatorAction action);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    void Assign(const TPersistent& source) override;

    TqvNavigatorAction Action() const { return action_; }
    // Whether it clicks again and again while it is held down.
    bool Repeats() const;

    bool Enabled() const { return is_enabled_; }
    void SetEnabled(bool value);
    // The same, and the data allows its action.
    bool IsEnabled() const;
    bool Visible() const { return is_visible_; }
    // From then on a form stores it, whatever the value.
    void SetVisible(bool value);
    // For a host that shows other buttons by default.
    void SetDefaultVisible(bool value);

    const QString& Hint() const { return hint_; }
    void SetHint(const QString& value);
    // Its own, or else that of its action.
    QString GetHint() const;

    // In the Images of the buttons. With −1, or without these, it keeps the glyph of its action.
    int ImageIndex() const { return image_index_; }
    void SetImageIndex(int value);
    bool UsesCustomImages() const;
    const TCustomImageList& GetImages() const;
    int GetDrawImageIndex() const { return UsesCustomImages() ? image_index_ : int(action_); }
    TSize GetImageSize() const { return {GetImages().Width(), GetImages().Height()}; }

    void Click();
    // Takes the place of OnButtonClick and of the action.
    TNotifyEvent OnClick;

private:
    void ChangeVisible(bool value);
    void LookChanged();
    bool IsVisibleStored() const { return is_visible_assigned_; }

    TqvCustomNavigatorButtons& buttons_;
    const TqvNavigatorAction action_;
    QString hint_;
    int image_index_ = -1;
    bool is_enabled_ = true, is_visible_, is_visible_assigned_ = false;
};

// A group of settings that tells the navigator's host of its changes.
class TqvNavigatorChildComponent : public TPersistent {
public:
    explicit TqvNavigatorChildComponent(IqvNavigatorOwner& host) : host_(host) {}
    TPersistent* GetOwner() const override;

protected:
    enum class Refreshing : bool { No, Yes };

    IqvNavigatorOwner& Host() const { return host_; }
    bool IsHostEnabled() const;
    void NotifyChanged(TqvNavigatorChangeKind kind, Refreshing refreshing);

private:
    IqvNavigatorOwner& host_;
};

using TqvNavigatorButtonClickEvent = Event<TPersistent& /*buttons*/, TqvNavigatorAction, bool& /*done*/>;

class TqvCustomNavigatorButtons : public TqvNavigatorChildComponent {
public:
    explicit TqvCustomNavigatorButtons(IqvNavigatorOwner& host);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvNavigatorButton& Button(TqvNavigatorAction action) const { return *buttons_[std::size_t(action)]; }

    bool ConfirmDelete() const { return confirms_delete_; }
    void SetConfirmDelete(bool value);
    TCustomImageList* Images() const { return images_.Get(); }
    void SetImages(TCustomImageList* value) { images_.Set(value); }
    // A handler that sets `done` keeps the action from running.
    TqvNavigatorButtonClickEvent OnButtonClick;

    virtual void ClearBookmark() {}

protected:
    friend class TqvNavigatorButton;

    virtual void DoButtonClick(TqvNavigatorAction) {}
    virtual bool IsButtonEnabled(TqvNavigatorAction) const { return IsHostEnabled(); }
    virtual QString GetButtonHint(TqvNavigatorAction action) const;

private:
    std::array<std::unique_ptr<TqvNavigatorButton>, NavigatorButtonCount> buttons_;
    ImagesInUse images_{[this] { NotifyChanged(TqvNavigatorChangeKind::Layout, Refreshing::Yes); }};
    bool confirms_delete_ = true;
};

// The buttons that act on a data source.
class TqvNavigatorControlButtons : public TqvCustomNavigatorButtons {
public:
    using TqvCustomNavigatorButtons::TqvCustomNavigatorButtons;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvNavigatorButton& First() const { return Button(TqvNavigatorAction::First); }
    TqvNavigatorButton& PriorPage() const { return Button(TqvNavigatorAction::PriorPage); }
    TqvNavigatorButton& Prior() const { return Button(TqvNavigatorAction::Prior); }
    TqvNavigatorButton& Next() const { return Button(TqvNavigatorAction::Next); }
    TqvNavigatorButton& NextPage() const { return Button(TqvNavigatorAction::NextPage); }
    TqvNavigatorButton& Last() const { return Button(TqvNavigatorAction::Last); }
    TqvNavigatorButton& Insert() const { return Button(TqvNavigatorAction::Insert); }
    TqvNavigatorButton& Append() const { return Button(TqvNavigatorAction::Append); }
    TqvNavigatorButton& Delete() const { return Button(TqvNavigatorAction::Delete); }
    TqvNavigatorButton& Edit() const { return Button(TqvNavigatorAction::Edit); }
    TqvNavigatorButton& Post() const { return Button(TqvNavigatorAction::Post); }
    TqvNavigatorButton& Cancel() const { return Button(TqvNavigatorAction::Cancel); }
    TqvNavigatorButton& Refresh() const { return Button(TqvNavigatorAction::Refresh); }
    TqvNavigatorButton& SaveBookmark() const { return Button(TqvNavigatorAction::SaveBookmark); }
    TqvNavigatorButton& GotoBookmark() const { return Button(TqvNavigatorAction::GotoBookmark); }
    TqvNavigatorButton& Filter() const { return Button(TqvNavigatorAction::Filter); }

    // The host sets this. It answers the data source, or null while there is none.
    std::function<IqvNavigatorDataSource*()> OnGetControl;

    void ClearBookmark() override;

protected:
    void DoButtonClick(TqvNavigatorAction action) override;
    bool IsButtonEnabled(TqvNavigatorAction action) const override;

private:
    IqvNavigatorDataSource* Source() const { return OnGetControl ? OnGetControl() : nullptr; }
};

}  // namespace kwv
