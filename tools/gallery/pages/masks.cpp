// Masked editors to type into: pictures, expressions, and expressions that type what must come next.
#include "library/editors/masks/mask_edit.h"
#include "tools/gallery/cell_row.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {
namespace {

using enum TqvEditMaskKind;

struct Sample {
    const char* Mask;
    const char* Value = nullptr;
};

// clang-format off
constexpr Sample Pictures[] = {
    {">LL-0000",          "ab1234"},
    {"(999)000-0000",     "(555)123-4567"},
    {"(999)000-0000"},
    {"(999)000-0000;0;*", "5551234567"},
    {"!999990 Hz",        "440"},
    {"00/00 00:00",       "12241830"},
    {"姓名 CCcc",         "李白"},
};
constexpr Sample Expressions[] = {
    {R"(\d\d-\d\d)",                 "12"},
    {R"(\+7\d+)"},
    {R"(-?\d+(\p\d{1,3})?' 'm?V)",   "-12 mV"},
    {R"((\d{1,3}\.){3}\d{1,3})",     "192.168.0.1"},
    {"Sine|Square|Ramp|Pulse",       "sq"},
    {"[一-龥]+",                     "正弦波"},
};
// clang-format on

constexpr int MaskWidth = 160;

void SetMask(TqvMaskEditProperties& properties, TqvEditMaskKind kind, const char* mask) {
    properties.SetMaskKind(kind);
    properties.SetEditMask(QString::fromUtf8(mask));
}

TqvMaskEdit& AddEditor(GalleryPage& page, const std::string& heading, TqvEditMaskKind kind, const Sample& sample) {
    auto& edit = page.Add<TqvMaskEdit>(heading.c_str(), MaskWidth, 21);
    SetMask(edit.Properties(), kind, sample.Mask);
    if (sample.Value)
        edit.SetEditValue(QString::fromUtf8(sample.Value));
    return edit;
}

// A row of cells with the first mask, and below it an editor for each mask.
void AddColumn(GalleryPage& page, const char* title, TqvEditMaskKind kind, std::span<const Sample> samples) {
    auto& row = page.Add<TCellRow>(title, MaskWidth, 20);
    SetMask(row.Use<TqvMaskEditProperties>(), kind, samples.front().Mask);
    row.SetValues({QString::fromUtf8(samples.front().Value), Variant::Null()});
    for (const Sample& sample : samples)
        AddEditor(page, sample.Mask, kind, sample);
    page.BeginColumn();
}

}  // namespace

void ShowMasks(GalleryPage& page) {
    AddColumn(page, "Pictures", Standard, Pictures);
    AddColumn(page, "Expressions", RegExpr, Expressions);
    AddColumn(page, "Expressions that fill in", RegExprEx, Expressions);
    for (const Look& look : Looks) {
        TqvMaskEdit& edit = AddEditor(page, look.Name + std::string(", with blanks"), Standard, {"000-0000", "55512"});
        edit.Properties().SetAlwaysShowBlanksAndLiterals(true);
        SetLook(edit.Style().LookAndFeel(), look);
    }
}

}  // namespace kwv
