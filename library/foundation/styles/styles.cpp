#include "library/foundation/styles/styles.h"

#include "library/foundation/styles/style_sheet.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

bool IsBeingWritten(const TPersistent& part) {
    const TPersistent* object = &part;
    while (object && !dynamic_cast<const TComponent*>(object))
        object = object->GetOwner();
    const auto* const component = dynamic_cast<const TComponent*>(object);
    return component && component->Is(ComponentState::Writing);
}

// An object in an inherited form that is given a style of the ancestor's form takes that of its own form.
TqvStyle* Counterpart(TqvStyle* style, const TPersistent& part) {
    if (!style || style->Name().isEmpty() || !style->Owner())
        return style;
    const TPersistent* top = &part;
    while (top->GetOwner())
        top = top->GetOwner();
    const auto* const form = dynamic_cast<const TComponent*>(top);
    if (!form || form == style->Owner() || !form->Class().InheritsFrom(style->Owner()->Class()))
        return style;
    auto* const counterpart = dynamic_cast<TqvStyle*>(form->FindComponent(style->Name()));
    return counterpart ? counterpart : style;
}

}  // namespace

const ClassInfo& TqvStyles::Info() {
    static const ClassInfo info = Describe<TqvStyles>("TqvStyles", TPersistent::Info())
                                      .Reference("StyleSheet", &TqvStyles::StyleSheet, &TqvStyles::SetStyleSheet);
    return info;
}

void TqvStyles::Assign(const TPersistent& source) {
    const auto* const styles = dynamic_cast<const TqvStyles*>(&source);
    if (!styles)
        return TqvInterfacedPersistent::Assign(source);
    SetStyleSheet(styles->StyleSheet());
}

// --- Which style

TqvStyle* TqvStyles::GetStyle(int index) const {
    const auto own = items_.find(index);
    if (own != items_.end() && own->second.Style)
        return own->second.Style.Get();
    return sheet_ && !IsBeingWritten(*this) ? sheet_->Styles().GetStyle(index) : nullptr;
}

void TqvStyles::SetStyle(int index, TqvStyle* style) {
    style = Counterpart(style, *this);
    if (style == GetStyle(index))
        return;
    if (style)
        items_[index] = {style, style->Changed.Add([this, index] { StyleChanged(index); })};
    else
        items_.erase(index);
    DoChanged(index);
}

void TqvStyles::Clear() {
    std::set<int> indexes;
    for (const auto& [index, item] : std::exchange(items_, {}))
        indexes.insert(index);
    TellOf(indexes);
}

std::set<int> TqvStyles::AssignedIndexes() const {
    std::set<int> indexes = sheet_ ? sheet_->Styles().AssignedIndexes() : std::set<int>();
    for (const auto& [index, item] : items_)
        indexes.insert(index);
    return indexes;
}

// --- The style sheet

TqvCustomStyleSheet* TqvStyles::OwnerSheet() const { return dynamic_cast<TqvCustomStyleSheet*>(GetOwner()); }

bool TqvStyles::CanStandOn(const TqvCustomStyleSheet& sheet) const {
    const TqvCustomStyleSheet* next = &sheet;
    while (next && next != OwnerSheet())
        next = next->Styles().StyleSheet();
    return !next && sheet.Styles().Class() == Class();
}

void TqvStyles::SetStyleSheet(TqvCustomStyleSheet* sheet) {
    if (sheet_ == sheet || (sheet && !CanStandOn(*sheet)))
        return;
    std::set<int> changed = sheet_ ? sheet_->Styles().AssignedIndexes() : std::set<int>();
    sheet_ = sheet;
    sheet_changes_ = sheet ? sheet->StyleChanged.Add([this](int index) { DoChanged(index); }) : Listening();
    if (sheet)
        changed.merge(sheet->Styles().AssignedIndexes());
    TellOf(changed);
}

// --- Changes

void TqvStyles::StyleChanged(int index) {
    if (!items_[index].Style)
        items_.erase(index);  // the style has died
    DoChanged(index);
}

void TqvStyles::FollowChosen(TqvStyle& style, int index) const {
    Listening& listening = chosen_[&style];
    if (listening)
        return;
    listening = style.Changed.Add([this, &style, link = WeakLink<TqvStyle>(style), index] {
        if (link && choosing_ > 0)
            return;
        chosen_.erase(&style);
        const_cast<TqvStyles*>(this)->DoChanged(index);
    });
}

void TqvStyles::DoChanged(int index) {
    const WeakLink<TqvCustomStyleSheet> sheet = OwnerSheet();
    ItemChanged(index);
    if (sheet)
        sheet->StyleChanged.Tell(index);
}

void TqvStyles::TellOf(const std::set<int>& indexes) {
    const WeakLink<TqvStyles> self(this);
    for (const int index : indexes)
        if (self)
            DoChanged(index);
}

// --- How to draw

TqvStyleAttributes TqvStyles::ResolveAttributes(int index, const TqvStyleSubject* subject, TqvStyle* chosen) const {
    if (chosen)
        FollowChosen(*chosen, index);
    TqvStyle* const own = GetStyle(index);
    const auto style_with = [&](TqvStyleValue value) -> const TqvStyle* {
        for (const TqvStyle* const style : {chosen, own})
            if (style && style->IsValueAssigned(value))
                return style;
        return nullptr;
    };
    const TqvStyle* const bitmap = ResolvesBitmaps ? style_with(TqvStyleValue::Bitmap) : nullptr;
    const TqvStyle* const color = style_with(TqvStyleValue::Color);
    const TqvStyle* const font = style_with(TqvStyleValue::Font);
    const TqvStyle* const text_color = style_with(TqvStyleValue::TextColor);

    const bool has_all = color && font && text_color && (bitmap || !ResolvesBitmaps);
    TqvStyleAttributes attributes = has_all ? TqvStyleAttributes() : GetDefaultAttributes(index, subject);
    if (bitmap || !ResolvesBitmaps)
        attributes.Bitmap = bitmap ? &bitmap->Bitmap() : nullptr;
    if (color)
        attributes.Color = color->Color();
    if (font)
        attributes.Font = font->Font();
    if (text_color)
        attributes.TextColor = text_color->TextColor();
    return attributes;
}

TqvStyleAttributes TqvStyles::GetDefaultAttributes(int index, const TqvStyleSubject*) const {
    highest_defaulted_ = std::max(highest_defaulted_, index);
    return {};
}

const TBitmap* TqvStyles::GetAssignedBitmap(int index) const {
    const TqvStyle* const style = GetStyle(index);
    const bool has_one = style && style->IsValueAssigned(TqvStyleValue::Bitmap) && !style->Bitmap().IsEmpty();
    return has_one ? &style->Bitmap() : nullptr;
}

bool TqvStyles::UsesDefaultFont(int index) const {
    const TqvStyle* const style = GetStyle(index);
    return !style || !style->IsValueAssigned(TqvStyleValue::Font);
}

void TqvStyles::HandleDefaultFontChange(const TFont& font) {
    std::set<int> changed;
    for (int index = 0; index <= highest_defaulted_; ++index)
        if (UsesDefaultFont(index) && GetDefaultAttributes(index, nullptr).Font == font)
            changed.insert(index);
    TellOf(changed);
}

}  // namespace kwv
