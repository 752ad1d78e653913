#include "library/filtercontrol/dialog_form.h"

#include "platform/base/stream.h"

// Qt wants this call outside every namespace.
static void LoadFilterForms() { Q_INIT_RESOURCE(filter_forms); }

namespace kwv {

void TqvFilterDialogForm::ReadForm(const QString& file_name, const HandlerTable& handlers) {
    LoadFilterForms();
    TFileStream file(u":/filter_forms/"_qs + file_name, TFileStream::Mode::Read);
    ReadComponent(QString::fromUtf8(file.ReadBytes(file.Size())), *this, handlers);
}

}  // namespace kwv
