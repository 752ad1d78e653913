#include "library/grid/columns/item_editor.h"

#include "library/editors/text/text_edit_properties.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

void ItemEditor::SetOwnClass(const ClassInfo* properties_class) {
    if (properties_class == (own_ ? &own_->Properties->Class() : nullptr))
        return;
    std::unique_ptr<TqvCustomEditProperties> properties;
    if (properties_class)
        properties = CreateEditProperties(*properties_class, &item_);
    ForgetDefault();
    own_.reset();
    if (properties) {
        properties->OnPropertiesChanged = [this](TPersistent&) { Report(Change::Settings); };
        WatchHandlers(*properties, item_);
        own_ = MakeLate<Own>();
        own_->Properties = std::move(properties);
    }
    Report(Change::OtherEditor);
}

void ItemEditor::SetRepositoryItem(TqvEditRepositoryItem* value) {
    if (repository_item_ == value || item_.IsReleased())
        return;
    ForgetDefault();
    Listen(repository_item_, value);
    Report(Change::OtherEditor);
}

TqvCustomEditProperties* ItemEditor::PropertiesInForce() {
    if (!item_.GridView())
        return nullptr;
    if (repository_item_)
        return &repository_item_->Properties();
    if (own_)
        return own_->Properties.get();
    if (!default_item_ && !item_.IsReleased())
        Listen(default_item_, item_.DataBinding().GetDefaultRepositoryItem());
    return default_item_ ? &default_item_->Properties() : nullptr;
}

std::shared_ptr<TqvCustomEditViewData> ItemEditor::SharedViewData(TqvCustomEditProperties& properties) {
    const Surroundings now{&item_.GridView()->LookAndFeelPainter(), properties.IsProviderDisplayFormatUsedUnfocused()};
    if (view_data_ && view_data_surroundings_ == now)
        return view_data_;
    std::shared_ptr<TqvCustomEditViewData> made = item_.CreateEditViewData(properties);
    if (&properties == PropertiesInForce()) {  // who was asked on the way here may have chosen another editor
        view_data_ = made;
        view_data_surroundings_ = now;
    }
    return made;
}

void ItemEditor::ForgetDefault() {
    view_data_.reset();
    Listen(default_item_, nullptr);
}

void ItemEditor::Detach() {
    ForgetDefault();
    Listen(repository_item_, nullptr);
}

void ItemEditor::ItemDestroying(TqvEditRepositoryItem&) {
    Detach();
    Report(Change::OtherEditor);
}

void ItemEditor::Listen(TqvEditRepositoryItem*& link, TqvEditRepositoryItem* to) {
    if (link)
        link->DetachListener(*this);
    link = to && !to->IsReleased() ? to : nullptr;
    if (link)
        link->AttachListener(*this);
}

void ItemEditor::Report(Change change) {
    view_data_.reset();
    report_(change);
}

bool HidesText(const TqvCustomEditProperties& properties) {
    const auto* const text = dynamic_cast<const TqvCustomTextEditProperties*>(&properties);
    return text && text->EchoMode() == TqvEditEchoMode::Password;
}

}  // namespace kwv
