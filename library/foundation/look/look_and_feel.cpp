#include "library/foundation/look/look_and_feel.h"

#include "library/base/native_look.h"
#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/painters.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/desk.h"
#include "platform/windows/messages.h"

namespace kwv {

namespace {

// Ended by its start-up step, but not by exit(): the controls that follow it may still stand then.
std::unique_ptr<TqvLookAndFeel>& root = *new std::unique_ptr<TqvLookAndFeel>;
int controller_count = 0;

const TqvCustomLookAndFeelPainter& PainterOf(TqvLookAndFeelKind kind) {
    switch (kind) {
        case TqvLookAndFeelKind::Flat: return FlatPainter();
        case TqvLookAndFeelKind::Standard: return StandardPainter();
        case TqvLookAndFeelKind::Office11: return Office11Painter();
        case TqvLookAndFeelKind::UltraFlat: break;
    }
    return UltraFlatPainter();
}

TqvLookAndFeelValues Differences(const TqvLookAndFeelData& one, const TqvLookAndFeelData& other) {
    TqvLookAndFeelValues different;
    different.setFlag(TqvLookAndFeelValue::Kind, one.Kind != other.Kind);
    different.setFlag(TqvLookAndFeelValue::NativeStyle, one.NativeStyle != other.NativeStyle);
    different.setFlag(TqvLookAndFeelValue::SkinName, one.SkinName != other.SkinName);
    return different;
}

}  // namespace

TqvLookAndFeel* RootLookAndFeel() { return root.get(); }

void StartLookAndFeel() { root = std::make_unique<TqvLookAndFeel>(); }
void StopLookAndFeel() { root.reset(); }

const ClassInfo& TqvLookAndFeel::Info() {
    using enum TqvLookAndFeelValue;
    static const ClassInfo info =
        Describe<TqvLookAndFeel>("TqvLookAndFeel", TPersistent::Info())
            .Property("AssignedValues", &TqvLookAndFeel::AssignedValues, &TqvLookAndFeel::SetAssignedValues,
                      TqvLookAndFeelValues())
            .Stored(&TqvLookAndFeel::IsNeverStored)
            .Property("Kind", &TqvLookAndFeel::Kind, &TqvLookAndFeel::SetKind)
            .Stored(&TqvLookAndFeel::IsStored<Kind>)
            .Property("NativeStyle", &TqvLookAndFeel::NativeStyle, &TqvLookAndFeel::SetNativeStyle)
            .Stored(&TqvLookAndFeel::IsStored<NativeStyle>)
            .Property("SkinName", &TqvLookAndFeel::SkinName, &TqvLookAndFeel::SetSkinName)
            .Stored(&TqvLookAndFeel::IsStored<SkinName>);
    return info;
}

TqvLookAndFeel::TqvLookAndFeel(TPersistent* owner) : TqvInterfacedPersistent(owner) {
    Follow(nullptr);
    current_ = TqvLookAndFeel::EffectiveValues();
    HearSystemIfNeeded();
}

TqvLookAndFeel::~TqvLookAndFeel() {
    CutLinks();
    ended_.Tell();
}

void TqvLookAndFeel::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvLookAndFeel*>(&source);
    if (!other)
        return TqvInterfacedPersistent::Assign(source);
    own_ = other->own_;
    assigned_ = other->assigned_;
    SetMaster(other->Master());
    UpdateValues();
}

// An empty name counts as none in stored forms, unless somebody chose it.
void TqvLookAndFeel::DefineProperties(ExtraEntries& entries) {
    entries.Value(
        QStringLiteral("SkinName"), [this](const Variant& value) { SetSkinName(value.ToString()); },
        [] { return Variant(QString()); }, IsAssigned(TqvLookAndFeelValue::SkinName) && own_.SkinName.isEmpty());
}

const TqvCustomLookAndFeelPainter& TqvLookAndFeel::PainterFor(std::initializer_list<StyleClass> classes) const {
    if (current_.NativeStyle)
        return CanUseThemeTypes(classes) ? NativePainter() : PainterOf(current_.Kind);
    const TqvCustomLookAndFeelPainter* const added = AddedPainter();
    return added ? *added : PainterOf(current_.Kind);
}

const TqvCustomLookAndFeelPainter* TqvLookAndFeel::AddedPainter() const {
    return current_.NativeStyle ? nullptr : ExtendedStylePainterList().FindPainter(current_.SkinName);
}

// --- Values

void TqvLookAndFeel::SetKind(TqvLookAndFeelKind value) {
    assigned_.Assign(TqvLookAndFeelValue::Kind, own_.Kind, value);
    UpdateValues();
}

void TqvLookAndFeel::SetNativeStyle(bool value) {
    assigned_.Assign(TqvLookAndFeelValue::NativeStyle, own_.NativeStyle, value);
    UpdateValues();
}

void TqvLookAndFeel::SetSkinName(const QString& value) {
    assigned_.Assign(TqvLookAndFeelValue::SkinName, own_.SkinName, value);
    UpdateValues();
}

void TqvLookAndFeel::SetAssignedValues(TqvLookAndFeelValues values) {
    assigned_.SetAll(values);
    UpdateValues();
}

TqvLookAndFeelData TqvLookAndFeel::EffectiveValues() const {
    const TqvLookAndFeel* const master = Master();
    const TqvLookAndFeelData inherited = master ? master->current_ : TqvLookAndFeelData();
    return {assigned_.ValueOr(TqvLookAndFeelValue::Kind, own_.Kind, inherited.Kind),
            assigned_.ValueOr(TqvLookAndFeelValue::NativeStyle, own_.NativeStyle, inherited.NativeStyle),
            assigned_.ValueOr(TqvLookAndFeelValue::SkinName, own_.SkinName, inherited.SkinName)};
}

void TqvLookAndFeel::UpdateValues() {
    HearSystemIfNeeded();
    ApplyChanges(Differences(current_, EffectiveValues()));
}

void TqvLookAndFeel::ApplyChanges(TqvLookAndFeelValues changed) {
    if (!changed)
        return;
    current_ = EffectiveValues();
    const WeakLink<TqvLookAndFeel> self(this);
    Changed.Tell(changed);
    if (self && OnChanged)
        OnChanged(*this, changed);
}

// Whoever takes the native style from a master hears of the system's changes through it.
void TqvLookAndFeel::HearSystemIfNeeded() {
    const bool is_needed = !Master() || IsAssigned(TqvLookAndFeelValue::NativeStyle);
    if (!is_needed)
        return system_changes_.Stop();
    if (system_changes_)
        return;
    system_changes_ = Desk::Get().SettingsChanged.Add([this](const TMessage& message) {
        if (message.Msg == WM_SYSCOLORCHANGE || message.Msg == WM_THEMECHANGED)
            ApplyChanges(TqvLookAndFeelValue::NativeStyle);
    });
}

// --- Masters

TqvLookAndFeel* TqvLookAndFeel::Master() const {
    return master_ ? master_.Get() : root.get() == this ? nullptr : root.get();
}

void TqvLookAndFeel::SetMaster(TqvLookAndFeel* master) {
    if (root.get() == this || master == Master())
        return;
    for (const TqvLookAndFeel* one = master; one; one = one->Master())
        if (one == this)
            return;
    Follow(master);
    UpdateValues();
}

void TqvLookAndFeel::Follow(TqvLookAndFeel* master) {
    master_ = master == root.get() ? nullptr : master;
    master_changes_.Stop();
    master_end_.Stop();
    if (TqvLookAndFeel* const followed = Master()) {
        master_changes_ =
            followed->Changed.Add([this](TqvLookAndFeelValues changed) { ApplyChanges(changed & ~assigned_.All()); });
        master_end_ = followed->ended_.Add([this] {
            Follow(nullptr);
            UpdateValues();
        });
    }
}

// --- The controller

void TqvLookAndFeelController::Initialize() {
    TComponent::Initialize();
    ++controller_count;
}

// Not only when its memory is freed: the next form may bring a controller of its own before that.
void TqvLookAndFeelController::BeforeDestruction() {
    TComponent::BeforeDestruction();
    if (--controller_count == 0 && root)
        root->ResetAssignedValues();
}

const ClassInfo& TqvLookAndFeelController::Info() {
    static const ClassInfo info =
        Describe<TqvLookAndFeelController>("TqvLookAndFeelController", TComponent::Info())
            .Property("Kind", &TqvLookAndFeelController::Kind, &TqvLookAndFeelController::SetKind,
                      TqvLookAndFeelData().Kind)
            .Property("NativeStyle", &TqvLookAndFeelController::NativeStyle, &TqvLookAndFeelController::SetNativeStyle,
                      TqvLookAndFeelData().NativeStyle)
            .Property("SkinName", &TqvLookAndFeelController::SkinName, &TqvLookAndFeelController::SetSkinName,
                      QString());
    return info;
}

TqvLookAndFeelKind TqvLookAndFeelController::Kind() const { return root ? root->Kind() : TqvLookAndFeelData().Kind; }
bool TqvLookAndFeelController::NativeStyle() const {
    return root ? root->NativeStyle() : TqvLookAndFeelData().NativeStyle;
}
QString TqvLookAndFeelController::SkinName() const { return root ? root->SkinName() : QString(); }

void TqvLookAndFeelController::SetKind(TqvLookAndFeelKind value) {
    if (root)
        root->SetKind(value);
}
void TqvLookAndFeelController::SetNativeStyle(bool value) {
    if (root)
        root->SetNativeStyle(value);
}
void TqvLookAndFeelController::SetSkinName(const QString& value) {
    if (root)
        root->SetSkinName(value);
}

void TqvLookAndFeelController::Reset() {
    const TqvLookAndFeelData fresh;
    SetKind(fresh.Kind);
    SetNativeStyle(fresh.NativeStyle);
    SetSkinName(fresh.SkinName);
}

}  // namespace kwv
