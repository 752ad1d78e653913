// Component trees as text:
//
//     object Form1: TForm
//       Caption = 'Ports'
//       Font.Height = -12
//       Anchors = [akLeft, akTop]
//       OnClose = FormClose
//       object Edit1: TEdit
//         Left = 8
//       end
//     end
//
// A form that stands on another one holds only what differs, and begins with "inherited" in place of "object".
//
//     const QString text = WriteComponent(*form);
//     const auto same = MakeOwned<TForm>();
//     ReadComponent(text, *same);
#pragma once

#include "platform/objects/component.h"
#include "platform/values/variant.h"

#include <any>
#include <map>

namespace kwv {

class TStream;

// Entries of the stored form that are no properties: each has a reader, a writer, and a test "anything to write?"
// that may look at the ancestor. An entry of old forms that is only read has no writer.
class ExtraEntries {
public:
    virtual ~ExtraEntries() = default;

    using Read = std::function<void(const Variant&)>;
    using Write = std::function<Variant()>;
    virtual void Value(const QString& name, Read read, Write write, bool has_data) = 0;
    virtual void Binary(const QString& name, std::function<void(TStream&)> read, std::function<void(TStream&)> write,
                        bool has_data) = 0;
    virtual const TPersistent* Ancestor() const { return nullptr; }  // while writing against one
};

// The handlers that events of a stored form name, each as an Event of that event's own type.
using HandlerTable = std::map<QString, std::any>;

// Reads into root, which has no such components yet. They are made by their classes, of which an application registers
// its own (RegisterClass). The text of an inherited form may follow that of its ancestor, or be read alone into what
// has been made by other means.
//
// Properties are set in the order of the text, through the ordinary setters; then references are resolved; then Loaded
// runs for every component, children first. What can't be read is an EReadError that names the line: the components
// made so far are gone again, and a text that isn't whole has touched nothing.
// Reading fires no events of the editors: what a program shows of their values, such as a sum, it works out anew
// afterwards.
void ReadComponent(const QString& text, TComponent& root, const HandlerTable& handlers = {});

// What the root owns is written with it, and nothing else. A component that others refer to needs a name, such as the
// view of a grid's level: a reference to one without is left out.
//
// Defaults are left out, and so are floating-point zeros and empty texts, whatever the default: who needs them back
// defines an extra entry. Against an ancestor, what equals its value is left out.
// Both may be made by code as well. Then all that stands on them needs a name, labels too.
QString WriteComponent(TComponent& root, TComponent* ancestor = nullptr);

}  // namespace kwv
