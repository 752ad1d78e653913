// Component trees as text:
//
//     object Form1: TForm
//       Caption = 'Ports'
//       Font.Height = -12
//       Anchors = [akLeft, akTop]
//       object Edit1: TEdit
//         Left = 8
//       end
//     end
//
// Properties are read in the order of the text, through the ordinary setters; then references are resolved; then
// Loaded runs for every component, children first. The writer leaves out defaults, floating-point zeros and empty texts.
#pragma once

#include "platform/objects/component.h"
#include "platform/values/variant.h"

#include <any>
#include <map>

class TStream;

// Entries of the stored form that are no properties: each has a reader, a writer, and a test "anything to write?"
// that may look at the ancestor.
class ExtraEntries {
public:
    virtual ~ExtraEntries() = default;

    using Read = std::function<void(const Variant&)>;
    using Write = std::function<Variant()>;
    virtual void Value(const QString& name, Read read, Write write, bool has_data) = 0;
    virtual void Binary(const QString& name, std::function<void(TStream&)> read, std::function<void(TStream&)> write,
                        bool has_data) = 0;
    virtual const TPersistent* Ancestor() const { return nullptr; }   // while writing against one
};

// The handlers that events of a stored form name.
using HandlerTable = std::map<QString, std::any>;

// Reads into root; its children are made by their registered classes. A property or class that isn't known is an
// EReadError that names the line.
void ReadComponent(const QString& text, TComponent& root, const HandlerTable& handlers = {});

// What equals the ancestor's value isn't written; without an ancestor the defaults count.
QString WriteComponent(TComponent& root, TComponent* ancestor = nullptr);

// One object's properties alone, for copying, comparing and state stores.
void CopyProperties(const TPersistent& source, TPersistent& target);
