// Which look a control has: a kind, whether the native look goes before it, and the name of a skin. What isn't
// assigned comes from a master (the control around it, an editor's style), and in the end from one root.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "library/foundation/look/painter.h"
#include "platform/base/assignable.h"
#include "platform/base/event.h"
#include "platform/base/listeners.h"
#include "platform/drawing/visual_style.h"
#include "platform/objects/component.h"

namespace kwv {

enum class TqvLookAndFeelKind : std::uint8_t { Flat, Standard, UltraFlat, Office11 };
template <>
struct NamesOf<TqvLookAndFeelKind> {
    static constexpr const char* Names[] = {"lfFlat", "lfStandard", "lfUltraFlat", "lfOffice11"};
};

enum class TqvLookAndFeelValue { Kind = 1, NativeStyle = 2, SkinName = 4 };
Q_DECLARE_FLAGS(TqvLookAndFeelValues, TqvLookAndFeelValue)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvLookAndFeelValues)
template <>
struct NamesOf<TqvLookAndFeelValue> {
    static constexpr const char* Names[] = {"lfvKind", "lfvNativeStyle", "lfvSkinName"};
};

struct TqvLookAndFeelData {
    TqvLookAndFeelKind Kind = TqvLookAndFeelKind::UltraFlat;
    bool NativeStyle = true;
    QString SkinName;  // of a painter in the registry of extended_style_painters.h
};

class TqvLookAndFeel : public TqvInterfacedPersistent {
public:
    explicit TqvLookAndFeel(TPersistent* owner = nullptr);
    ~TqvLookAndFeel() override;
    TqvLookAndFeel(const TqvLookAndFeel&) = delete;
    TqvLookAndFeel& operator=(const TqvLookAndFeel&) = delete;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;  // with its master

    // What to draw with. For parts that the native look may lack, name their classes.
    const TqvCustomLookAndFeelPainter& Painter() const { return PainterFor({}); }
    const TqvCustomLookAndFeelPainter& PainterFor(std::initializer_list<StyleClass> classes) const;
    // The application's own painter, if that is what to draw with. It also draws what the five looks leave to controls.
    const TqvCustomLookAndFeelPainter* AddedPainter() const;

    // The values in force. Setting one assigns it.
    TqvLookAndFeelKind Kind() const { return current_.Kind; }
    void SetKind(TqvLookAndFeelKind value);
    bool NativeStyle() const { return current_.NativeStyle; }
    void SetNativeStyle(bool value);
    QString SkinName() const { return current_.SkinName; }
    void SetSkinName(const QString& value);

    TqvLookAndFeelValues AssignedValues() const { return assigned_.All(); }
    void SetAssignedValues(TqvLookAndFeelValues values);  // a value that is taken out stays, and can be put back
    void ResetAssignedValues() { SetAssignedValues({}); }

    TqvLookAndFeel* Master() const;          // the root, unless there is another one
    void SetMaster(TqvLookAndFeel* master);  // null: the root. A circle is refused

    // Told of values that are others now, and of NativeStyle when colours or looks of the system have changed.
    // The owner's handler comes after those who follow.
    Listeners<TqvLookAndFeelValues> Changed;
    Event<TqvLookAndFeel&, TqvLookAndFeelValues /*changed*/> OnChanged;

    void DefineProperties(ExtraEntries& entries) override;

protected:
    virtual TqvLookAndFeelData EffectiveValues() const;  // assigned, or else the master's
    void UpdateValues();                                 // they may be others now

private:
    bool IsAssigned(TqvLookAndFeelValue value) const { return assigned_.Has(value); }
    template <TqvLookAndFeelValue value>
    bool IsStored() const {
        return IsAssigned(value);
    }
    bool IsNeverStored() const { return false; }
    void Follow(TqvLookAndFeel* master);
    void ApplyChanges(TqvLookAndFeelValues changed);
    void HearSystemIfNeeded();

    TqvLookAndFeelData own_, current_;
    Assignable<TqvLookAndFeelValues> assigned_;
    WeakLink<TqvLookAndFeel> master_;
    Listening master_changes_, master_end_, system_changes_;
    Listeners<> ended_;
};

TqvLookAndFeel* RootLookAndFeel();  // from the start of the program to its end

// Sets the look of a whole program from one of its forms.
class TqvLookAndFeelController : public TComponent {
public:
    using TComponent::TComponent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvLookAndFeelKind Kind() const;
    void SetKind(TqvLookAndFeelKind value);
    bool NativeStyle() const;
    void SetNativeStyle(bool value);
    QString SkinName() const;
    void SetSkinName(const QString& value);
    void Reset();  // to the values of a fresh program

protected:
    void Initialize() override;
    void BeforeDestruction() override;
};

void StartLookAndFeel();
void StopLookAndFeel();

}  // namespace kwv
