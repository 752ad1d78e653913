// What can be wrong with a mask.
#pragma once

#include "library/editors/description/edit_errors.h"

#include <vector>

namespace kwv {

// One fault of a regular expression.
struct TqvRegExprError {
    int Line = 0;  // counted from 1; 0 for a fault that has no place
    int Char = 0;  // the column, counted from 1
    QString Message;

    // The message behind its place: "Line1, Char3: Illegal quantifier '*'".
    QString FullMessage() const;
};
using TqvRegExprErrors = std::vector<TqvRegExprError>;

// A regular expression doesn't compile. The exception has no text of its own; the faults have theirs.
class EqvRegExprError : public EqvEditError {
public:
    explicit EqvRegExprError(TqvRegExprErrors errors) : EqvEditError(QString()), errors_(std::move(errors)) {}

    const TqvRegExprErrors& Errors() const { return errors_; }

private:
    TqvRegExprErrors errors_;
};

// An editor can't take a mask. The text lists the faults, one in a line.
class EqvMaskEditError : public EqvEditError {
public:
    using EqvEditError::EqvEditError;
    explicit EqvMaskEditError(const TqvRegExprErrors& errors);
};

}  // namespace kwv
