// A picture as the value of an editor: the bytes that its graphic writes, as a file of its kind has them. A database
// may have put a header in front, which is skipped:
//
//     01 00  00 01  and the length of what follows, in 4 bytes with the lowest first
#pragma once

#include "platform/base/names_of.h"
#include "platform/drawing/graphic.h"
#include "platform/objects/class_info.h"
#include "platform/values/variant.h"

namespace kwv {

// --- Values

// Whether the value is of a kind that may hold a picture: bytes, a text, or an array of bytes.
bool CanHoldBytes(const Variant& value);
// Empty for a value of any other kind.
QByteArray BytesOfValue(const Variant& value);

// Null for an empty picture.
Variant PictureToValue(const TPicture& picture);

// Without a class, or when that can't read them, the bytes are read by the one whose files begin like them. What nobody
// reads leaves the picture empty and answers false.
bool LoadPictureFromValue(TPicture& picture, const ClassInfo* graphic_class, const Variant& value);

// The picture as one of the class, which can then read its value. Bitmaps and photographs know no transparency: what
// shows through is white.
std::unique_ptr<TGraphic> ConvertPicture(const TGraphic& picture, const ClassInfo& graphic_class);

// --- Whether the colour of a bitmap's corner shows what lies behind it

enum class TqvImageTransparency : std::uint8_t { Default, Opaque, Transparent };
template <>
struct NamesOf<TqvImageTransparency> {
    static constexpr const char* Names[] = {"gtDefault", "gtOpaque", "gtTransparent"};
};

void ApplyTransparency(TPicture& picture, TqvImageTransparency transparency);

// --- The classes that an editor can be set to

// The first is the default, and those that the program has registered for files stand last.
std::vector<const ClassInfo*> GraphicClasses();
// Case doesn't count. Null for any other name.
const ClassInfo* FindGraphicClass(const QString& name);

enum class GraphicUse : bool { Reading, Pasting };

// Each asks for a class where none is set. The first is for a cell, and has the index of its row, which is −1 above the
// records. The second is for an editor on a form.
using TqvImageGraphicClassEvent =
    Event<TPersistent* /*item*/, int /*record_index*/, bool /*is_pasting*/, const ClassInfo*& /*graphic_class*/>;
using TqvImageEditGraphicClassEvent =
    Event<TPersistent& /*sender*/, bool /*is_pasting*/, const ClassInfo*& /*graphic_class*/>;

// The class that is set, or else what the handler makes of the proposal: a bitmap for pasting, none for reading.
const ClassInfo* ChooseGraphicClass(const ClassInfo* set, GraphicUse use,
                                    const std::function<void(bool is_pasting, const ClassInfo*& proposal)>& ask);

// The class of a name as a setting takes it: null for the empty name, and `present` for one that isn't known.
const ClassInfo* GraphicClassForName(const QString& name, const ClassInfo* present);

// A stored form leaves out an empty name. This entry stands for it, and calls `clear` when it is read.
void DefineEmptyGraphicClass(ExtraEntries& entries, const QString& name, bool is_empty, std::function<void()> clear);

using TqvImageAssignPictureEvent = Event<TPersistent& /*sender*/, const TPicture&>;

}  // namespace kwv
