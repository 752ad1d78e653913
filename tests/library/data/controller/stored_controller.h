// A data controller whose records are written to and read from bytes.
#pragma once

#include "tests/library/data/controller/sample_controller.h"

namespace kwv {

class StoredController : public SampleController {
public:
    using SampleController::SampleController;

    QByteArray Stored() const {
        TMemoryStream stream;
        WriteRecordsToStream(stream);
        return stream.Bytes();
    }
    void Read(const QByteArray& bytes) {
        TMemoryStream stream(bytes);
        ReadRecordsFromStream(stream);
    }
};

}  // namespace kwv
