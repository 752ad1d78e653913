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

class TqvCustomButtonEdit : public EditorWith<TqvCustomMaskEdit, TqvCustomButtonEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AcceptsFreeText() const override { return IsFreeTextInput(); }

protected:
    TqvContainerStyleValues UnpublishedStyleValues() const override;
};

class TqvButtonEdit : public EditorWith<TqvCustomButtonEdit, TqvButtonEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

protected:
    void ReadState(const std::function<void()>& read, TComponent* parent) override;

private:
    bool was_read_ = false;
};

}  // namespace kwv
