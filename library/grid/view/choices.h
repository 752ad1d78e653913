// What an application chooses for each cell: its editor, its style, its height, and whether to draw it itself.
#pragma once

#include "library/grid/view/late_object.h"
#include "platform/base/errors.h"

#include <QHashFunctions>

namespace kwv {

class TCanvas;
class TPersistent;
class Variant;

// A handler is asked anew for each picture, and so may fail anew. The exception that is being handled is told once for
// each event of the sender, until the same place of the table has been well again. 0 is no certain place.
void TellOfFailedChoice(const void* event, TPersistent& sender, std::size_t place);
void NoteChoice(const void* event, std::size_t place);

// A row and its cells are known by its number: the objects for them are made anew. What the handler is to answer is no
// part of the place.
template <class Arg>
std::size_t KeyOfPlace(const std::remove_reference_t<Arg>& argument) {
    using Value = std::remove_reference_t<Arg>;
    if constexpr (std::is_reference_v<Arg> && !std::is_class_v<Value>)
        return 0;
    else if constexpr (std::is_pointer_v<Value>)
        return argument ? KeyOfPlace<std::remove_pointer_t<Value>&>(*argument) : 0;
    else if constexpr (requires { argument.RecordIndex(); })
        return std::size_t(argument.Index());
    else if constexpr (requires { argument.GridRecord(); })
        return std::size_t(argument.GridRecord().Index());
    else if constexpr (std::is_integral_v<Value>)
        return std::size_t(argument);
    else
        return std::size_t(&argument);
}

// Fires such an event. A handler that fails has chosen nothing: a table that isn't laid out for it would stay empty.
template <class Sender, class... Args>
void LetChoose(const Event<Sender&, Args...>& event, std::type_identity_t<Sender>& sender,
               std::type_identity_t<Args>... args) {
    if (!event)
        return;
    constexpr bool is_uncertain = ((std::is_same_v<Args, TCanvas&> || std::is_same_v<Args, const Variant&>) || ...);
    const std::size_t place = is_uncertain ? 0 : qHashMulti(1, KeyOfPlace<Args>(args)...);
    try {
        CallHandler(event, sender, std::forward<Args>(args)...);
        NoteChoice(&event, place);
    } catch (const EAbort&) {
        throw;
    } catch (...) {
        TellOfFailedChoice(&event, sender, place);
    }
}

}  // namespace kwv
