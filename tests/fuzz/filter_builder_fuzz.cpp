// Opens whatever the fuzzer makes up in a filter builder with items of all editors. Either that fails and the rows
// stay, or the new rows can be laid out, painted, saved and opened again.
#include "library/data/start_up.h"
#include "library/editors/set/start_up.h"
#include "library/editors/start_up.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_view_info.h"
#include "library/foundation/start_up.h"
#include "platform/base/stream.h"
#include "platform/objects/released.h"
#include "tools/gallery/order_table.h"

#include <QApplication>
#include <cstdlib>

namespace kwv {
namespace {

class LinkedBuilder {
public:
    LinkedBuilder() {
        orders::AddItems(*table_);
        builder_->SetLinkComponent(table_.get());
        builder_->SetBounds(0, 0, picture_.width(), picture_.height());
    }

    bool Survives(const QByteArray& bytes) {
        const std::vector<TqvCustomRowViewInfo*> before = builder_->Rows();
        try {
            Load(bytes);
        } catch (const Exception&) {
            return builder_->Rows() == before;
        }
        TCanvas canvas(picture_);
        builder_->ViewInfo().Paint(canvas);

        const std::size_t row_count = builder_->Rows().size();
        TMemoryStream saved;
        builder_->SaveToStream(saved);
        Load(saved.Bytes());
        FreeReleased();
        return builder_->Rows().size() == row_count;
    }

private:
    void Load(const QByteArray& bytes) {
        TMemoryStream stream(bytes);
        builder_->LoadFromStream(stream);
    }

    const StartUp library_{
        {LibraryFoundationStartUp(), LibraryDataStartUp(), LibraryEditorsStartUp(), LibraryEditorSetStartUp()}};
    QImage picture_{600, 400, QImage::Format_RGB32};
    const Owned<TFilteredTable> table_ = MakeOwned<TFilteredTable>();
    const Owned<TqvFilterControl> builder_ = MakeOwned<TqvFilterControl>();
};

LinkedBuilder* linked = nullptr;  // It lasts as long as the program, and so does the application.

}  // namespace
}  // namespace kwv

// The system's font library keeps what it has looked up for a script, in a way that the sanitizer can't follow.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    new QApplication(*count, *arguments);
    kwv::linked = new kwv::LinkedBuilder;
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    if (!kwv::linked->Survives(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size))))
        std::abort();
    return 0;
}
