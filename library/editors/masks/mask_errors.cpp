#include "library/editors/masks/mask_errors.h"

#include "library/editors/description/edit_strings.h"

namespace kwv {
namespace {

QString ListOf(const TqvRegExprErrors& errors) {
    QString list = EditString("sqvMaskEditRegExprError");
    for (const TqvRegExprError& error : errors)
        list += u"\r\n"_s + error.FullMessage();
    return list;
}

}  // namespace

QString TqvRegExprError::FullMessage() const {
    if (Line <= 0)
        return Message;
    QString place = EditString("sqvRegExprLine") + QString::number(Line);
    if (Char > 0)
        place += u", "_s + EditString("sqvRegExprChar") + QString::number(Char);
    return place + u": "_s + Message;
}

EqvMaskEditError::EqvMaskEditError(const TqvRegExprErrors& errors) : EqvEditError(ListOf(errors)) {}

}  // namespace kwv
