// The buttons inside an editor's frame: an arrow, an ellipsis, a picture or a word.
#pragma once

#include "library/editors/view/edit_kinds.h"
#include "platform/drawing/alignment.h"
#include "platform/objects/collection.h"
#include "platform/values/colors.h"

namespace kwv {

class TBitmap;
class TqvCustomEditProperties;

class TqvEditButton : public TCollectionItem {
public:
    explicit TqvEditButton(TCollection* collection);
    ~TqvEditButton() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // --- what it shows
    TqvEditButtonKind Kind() const { return kind_; }
    void SetKind(TqvEditButtonKind value) { Change(kind_, value); }
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& value);
    // The caption without the mark of its accelerator.
    const QString& VisibleCaption() const { return visible_caption_; }
    Alignment ContentAlignment() const { return content_alignment_; }
    void SetContentAlignment(Alignment value) { Change(content_alignment_, value); }
    TColor TextColor() const { return text_color_; }
    void SetTextColor(TColor value) { Change(text_color_, value); }
    // Empty while the button has no picture. What is loaded into it shows at once.
    TBitmap& Glyph() const { return *glyph_; }
    // Copies the picture. Null takes it away.
    void SetGlyph(const TBitmap* value);
    const QString& Hint() const { return hint_; }
    void SetHint(const QString& value) { Change(hint_, value); }

    // --- where it stands
    bool Visible() const { return visible_; }
    void SetVisible(bool value) { Change(visible_, value); }
    bool LeftAlignment() const { return left_alignment_; }
    void SetLeftAlignment(bool value) { Change(left_alignment_, value); }
    // 0: as wide as its content needs. A negative width is ignored.
    int Width() const { return width_; }
    void SetWidth(int value);
    // Whether it takes a share of the spare width in an editor that shows only buttons.
    bool Stretchable() const { return stretchable_; }
    void SetStretchable(bool value) { Change(stretchable_, value); }

    // --- what it does
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool value) { Change(enabled_, value); }
    // The ClickKey of the properties clicks the default button. There is at most one.
    bool Default() const { return default_; }
    void SetDefault(bool value);
    int Tag = 0;

private:
    template <class Value>
    void Change(Value& field, const Value& value) {
        if (std::exchange(field, value) != value)
            Changed(false);
    }

    TqvEditButtonKind kind_ = TqvEditButtonKind::Down;
    QString caption_, visible_caption_, hint_;
    Alignment content_alignment_ = Alignment::Center;
    TColor text_color_ = clBtnText;
    std::unique_ptr<TBitmap> glyph_;
    int width_ = 0;
    bool visible_ = true, left_alignment_ = false, stretchable_ = true, enabled_ = true, default_ = false;
};

// Each change of a button is a change of the properties that own them.
class TqvEditButtons : public TCollection {
public:
    explicit TqvEditButtons(TqvCustomEditProperties& owner);

    TqvEditButton& Add() { return static_cast<TqvEditButton&>(TCollection::Add()); }
    TqvEditButton& operator[](int index) const { return static_cast<TqvEditButton&>(Item(index)); }
    int VisibleButtonCount() const;

protected:
    void Update(TCollectionItem* item) override;
};

}  // namespace kwv
