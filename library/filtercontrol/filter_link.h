// What the filter builder asks of the component whose records it filters.
#pragma once

#include "platform/values/variant.h"

namespace kwv {

class TComponent;
class TPersistent;
class TqvCustomEditProperties;
class TqvFilterCriteria;
struct TqvValueType;

// A component that can be a builder's LinkComponent derives from this. It lists the items that can be filtered; an
// index lies between 0 and FilterItemCount() − 1.
class IqvFilterControl {
public:
    virtual ~IqvFilterControl() = default;

    // The filter that the builder shows and applies to. Null when there is none.
    virtual TqvFilterCriteria* FilterCriteria() const = 0;

    virtual int FilterItemCount() const = 0;
    virtual QString FilterItemCaption(int index) const = 0;
    // What conditions on the item are linked to.
    virtual TPersistent* FilterItemLink(int index) const = 0;
    // The item with that link, with that number or with that name in either case; or −1. Override them where an index
    // costs a search.
    virtual int IndexOfFilterItem(const TPersistent* link) const;
    virtual int IndexOfFilterItemID(int id) const;
    virtual int IndexOfFilterItemName(const QString& name) const;
    // The number and the name by which a stored filter knows that link.
    virtual int FilterItemLinkID(int index) const = 0;
    virtual QString FilterItemLinkName(int index) const = 0;
    // What an expression calls the item.
    virtual QString FilterItemFieldName(int index) const = 0;
    // Either may be null.
    virtual const TqvCustomEditProperties* FilterItemProperties(int index) const = 0;
    virtual const TqvValueType* FilterItemValueType(int index) const = 0;
    // Asked whenever a filter's value is written anew, as in another language: the program may have names for values.
    virtual void NameFilterValue(int /*index*/, const Variant&, QString& /*text*/) const {}
};

// A builder that derives from this is given its link by the builder dialog.
class IqvFilterControlLinkSetter {
public:
    virtual ~IqvFilterControlLinkSetter() = default;
    virtual void SetLinkComponent(TComponent* value) = 0;
};

}  // namespace kwv
