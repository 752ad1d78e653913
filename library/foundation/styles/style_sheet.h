// A style sheet is a set of styles for the parts of a kind of object. Every object of that kind can stand on it, and so
// can another sheet.
//
//     class TViewStyleSheet : public TqvCustomStyleSheet {
//         …
//         std::unique_ptr<TqvStyles> MakeStyles() override { return std::make_unique<TViewStyles>(this); }
//     };
#pragma once

#include "library/foundation/styles/styles.h"

namespace kwv {

class TqvCustomStyleSheet : public TqvRepositoryItem {
public:
    using TqvRepositoryItem::TqvRepositoryItem;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    QString Caption() const { return caption_.isEmpty() ? Name() : caption_; }
    void SetCaption(const QString& value);
    bool BuiltIn = false;  // made in a designer, not by the running program
    TqvStyles& Styles() const { return *styles_; }

    Listeners<int> StyleChanged;  // of this part; all its parts when it ends

protected:
    virtual std::unique_ptr<TqvStyles> MakeStyles() = 0;
    void Initialize() override;
    void BeforeDestruction() override;

private:
    bool IsCaptionStored() const { return !caption_.isEmpty(); }

    QString caption_;
    std::unique_ptr<TqvStyles> styles_;
};

}  // namespace kwv
