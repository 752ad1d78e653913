// How the objects of a view tell their state and take it back: each has a name, and values under keys. The engine that
// walks them is state/state_storage.cpp.
#pragma once

#include <QFlags>
#include <QString>
#include <vector>

namespace kwv {

class TPersistent;
class TqvCustomGridView;
class TStrings;
class Variant;

// What is stored besides the items with their order, widths, sorting and grouping.
enum class TqvGridStorageOption { Filter = 1, Summary = 2 };
Q_DECLARE_FLAGS(TqvGridStorageOptions, TqvGridStorageOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvGridStorageOptions)

class IqvGridStoredObject {
public:
    virtual ~IqvGridStoredObject() = default;

    // Empty when its parent names it.
    virtual QString GetStoredObjectName() const = 0;
    // Adds its keys. Answers false when its plain published properties are to be stored as well.
    virtual bool GetStoredProperties(TStrings& names) = 0;
    // Empty for a key that it doesn't know.
    virtual Variant GetStoredPropertyValue(const QString& name) = 0;
    virtual void SetStoredPropertyValue(const QString& name, const Variant& value) = 0;
};

struct TqvGridStoredChild {
    // Empty when the object has a name of its own.
    QString Name;
    TPersistent* Object = nullptr;
};

class IqvGridStoredParent {
public:
    virtual ~IqvGridStoredParent() = default;

    virtual std::vector<TqvGridStoredChild> GetStoredChildren() = 0;
    // Makes a child that was stored and isn't there. Answers null when it has no such children.
    virtual TPersistent* CreateStoredChild(const QString& name, const QString& class_name) = 0;
    virtual void DeleteStoredObject(TPersistent& object) = 0;
};

// For a dialog that lets a person arrange a view on a copy of it, and takes the result over.
class IqvGridViewLayoutEditing {
public:
    virtual ~IqvGridViewLayoutEditing() = default;

    virtual bool IsLayoutEditable() const = 0;
    // The copy has been assigned from this view. It is made fit for trying things out.
    virtual void PrepareLayoutCopy(TqvCustomGridView& copy) = 0;
    virtual void CopyLayoutFrom(const TqvCustomGridView& copy) = 0;

    // The dialog's button that opens the view's own customization.
    virtual bool HasLayoutCustomization() const = 0;
    virtual QString GetLayoutCustomizationCaption() const = 0;
    virtual void ShowLayoutCustomization() = 0;
};

}  // namespace kwv
