#include "library/foundation/styles/style_sheet.h"

#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomStyleSheet::Info() {
    static const ClassInfo info =
        Describe<TqvCustomStyleSheet>("TqvCustomStyleSheet", TComponent::Info())
            .Field("BuiltIn", &TqvCustomStyleSheet::BuiltIn)
            .Property("Caption", &TqvCustomStyleSheet::Caption, &TqvCustomStyleSheet::SetCaption)
            .Stored(&TqvCustomStyleSheet::IsCaptionStored)
            .Object("Styles", &TqvCustomStyleSheet::Styles);
    return info;
}

void TqvCustomStyleSheet::Initialize() {
    TqvRepositoryItem::Initialize();
    BuiltIn = Is(ComponentState::Designing);
    styles_ = MakeStyles();
}

void TqvCustomStyleSheet::Assign(const TPersistent& source) {
    const auto* const sheet = dynamic_cast<const TqvCustomStyleSheet*>(&source);
    if (!sheet)
        return TqvRepositoryItem::Assign(source);
    SetCaption(sheet->Caption());
    styles_->Assign(*sheet->styles_);
}

void TqvCustomStyleSheet::SetCaption(const QString& value) {
    caption_ = value.compare(Name(), Qt::CaseInsensitive) == 0 ? QString() : value;
}

void TqvCustomStyleSheet::BeforeDestruction() {
    const std::set<int> indexes = styles_->AssignedIndexes();
    TqvRepositoryItem::BeforeDestruction();  // from here on, who stands on it finds it gone
    for (const int index : indexes)
        StyleChanged.Tell(index);
}

}  // namespace kwv
