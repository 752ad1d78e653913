// Unpacks whatever the fuzzer makes up. What comes out is packed and unpacked once more, and read as a bitmap. The same
// bytes are also taken for the pictures of a plain image list.
#include "library/foundation/drawing/compressed_data.h"
#include "library/foundation/drawing/stored_images.h"
#include "platform/drawing/image_list.h"

#include <cstdlib>

using namespace kwv;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    TMemoryStream stream(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size)));
    try {
        const StoredStrips strips = ReadStoredStrips(stream);
        const auto images = MakeOwned<TCustomImageList>();
        images->SetSize(strips.Cell.Width, strips.Cell.Height);
        images->Add(strips.Images, strips.Masks.IsEmpty() ? nullptr : &strips.Masks);
    } catch (const Exception&) {
    }
    stream.SetPosition(0);
    try {
        TqvBitmap().ReadData(stream);
    } catch (const Exception&) {
    }
    stream.SetPosition(0);
    try {
        const std::optional<QByteArray> data = ReadCompressedData(stream);
        if (!data)
            return 0;
        for (const int block_length : {1, 3, 4}) {
            TMemoryStream again;
            WriteCompressedData(again, *data, block_length);
            again.SetPosition(0);
            if (ReadCompressedData(again) != data)
                std::abort();
        }
    } catch (const EReadError&) {
    }
    return 0;
}
