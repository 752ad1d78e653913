// A masked text editor whose point is its buttons. It begins with one ellipsis, which the click key presses too.
//
//     file_name->Properties().OnButtonClick = [](TPersistent&, int /*button_index*/) { Browse(); };
#pragma once

#include "library/editors/masks/mask_edit.h"

namespace kwv {

class TqvCustomButtonEditProperties : public TqvCustomMaskEditProperties {
public:
    explicit TqvCustomButtonEditProperties(TPersistent* owner = nullptr);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomEditClass GetEditorClass() const override;
};

class TqvButtonEditProperties : public TqvCustomButtonEditProperties {
public:
    using TqvCustomButtonEditProperties::TqvCustomButtonEditProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

class TqvCustomButtonEdit : public TqvCustomMaskEdit {
public:
    using TqvCustomMaskEdit::TqvCustomMaskEdit;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    const ClassInfo& GetPropertiesClass() const override { return TqvCustomButtonEditProperties::Info(); }
    bool AcceptsFreeText() const override { return IsFreeTextInput(); }

protected:
    TqvContainerStyleValues UnpublishedStyleValues() const override;
};

class TqvButtonEdit : public TqvCustomButtonEdit {
public:
    using TqvCustomButtonEdit::TqvCustomButtonEdit;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    const ClassInfo& GetPropertiesClass() const override { return TqvButtonEditProperties::Info(); }
    TqvButtonEditProperties& Properties() const {
        return static_cast<TqvButtonEditProperties&>(TqvCustomEdit::Properties());
    }

protected:
    void ReadState(const std::function<void()>& read, TComponent* parent) override;

private:
    bool was_read_ = false;
};

}  // namespace kwv
