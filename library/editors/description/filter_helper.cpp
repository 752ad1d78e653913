#include "library/editors/description/filter_helper.h"

#include "library/data/storage/value_type.h"
#include "library/editors/control/custom_edit.h"
#include "platform/objects/class_info.h"

namespace kwv {

// --- A helper

TqvFilterControlOperators TqvCustomFilterEditHelper::GetAllowedOperators(const TqvCustomEditProperties&,
                                                                         const TqvValueType* value_type,
                                                                         FilterOperatorSet set) const {
    using enum TqvFilterControlOperator;
    const auto all =
        TqvFilterControlOperators::Range(Equal, set == FilterOperatorSet::Extended ? NotInList : NonBlanks);
    return value_type && value_type->IsTextType() ? all : all - TqvFilterControlOperators{Like, NotLike};
}

void TqvCustomFilterEditHelper::PrepareEdit(TqvCustomEdit& edit, const TqvCustomEditProperties& source) const {
    const Updating update(edit.Properties());
    PrepareEditProperties(edit.Properties(), source, KeepsEditButtons() ? EditButtonsUse::Keep : EditButtonsUse::Drop);
}

void TqvCustomFilterEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                      const TqvCustomEditProperties& source,
                                                      EditButtonsUse buttons) const {
    const Updating update(properties);
    properties.Assign(source);
    properties.Alignment().SetHorz(Alignment::Left);
    properties.Alignment().SetVert(TqvEditVertAlignment::Top);
    properties.BeepOnError = false;
    if (buttons == EditButtonsUse::Drop)
        properties.Buttons().Clear();
    properties.SetReadOnly(false);
    properties.ValidateOnEnter = true;
    if (!KeepsDefaultValuesProvider(source))
        properties.SetDefaultValuesProvider(nullptr);
    ClearPropertiesEvents(properties);
}

// What reads or draws a value does so in a filter as well. All else is about the item's own records.
void TqvCustomFilterEditHelper::ClearPropertiesEvents(TqvCustomEditProperties& properties) const {
    static const QStringList kept = {u"OnGetValue"_s, u"OnDrawItem"_s, u"OnMeasureItem"_s};
    properties.OnPopupClosed = nullptr;
    for (const PropertyInfo* event : properties.Class().Events())
        if (!kept.contains(event->Name))
            event->Event(properties).TakeHandler({});
}

TqvFilterEditValue TqvCustomFilterEditHelper::ReadEditValue(TqvCustomEdit& edit,
                                                            const TqvCustomEditProperties& source) const {
    const Variant value = edit.EditValue();
    return {value, source.ComposeDisplayText(value)};
}

bool TqvCustomFilterEditHelper::IsValueAcceptable(const TqvValueType& value_type, Variant& value) const {
    return value_type.CoerceValue(value);
}

// --- Their registry. The key of a class is its parent.

void TqvFilterEditsController::Register(const ClassInfo& properties_class, const TqvCustomFilterEditHelper& helper) {
    Q_ASSERT(properties_class.Parent());
    helpers_.Register(*properties_class.Parent(), helper);
}

void TqvFilterEditsController::Unregister(const ClassInfo& properties_class, const TqvCustomFilterEditHelper& helper) {
    Q_ASSERT(properties_class.Parent());
    helpers_.Unregister(*properties_class.Parent(), helper);
}

const TqvCustomFilterEditHelper* TqvFilterEditsController::GetHelperClass(const ClassInfo& properties_class) const {
    return properties_class.Parent() ? helpers_.GetRegisteredClass(*properties_class.Parent()) : nullptr;
}

TqvFilterEditsController& GetFilterEditsController() {
    static TqvFilterEditsController controller;
    return controller;
}

}  // namespace kwv
