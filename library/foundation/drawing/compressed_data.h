// Bitmap data in runs: one block repeated, or several that differ from their neighbours.
//
//     offset  0   number of bytes behind this head          int32
//             4   "XDBM"
//             8   version, 2                                int16
//            10   block length B: the bytes of a pixel      byte
//            11   R, the length of the data modulo B        byte
//            12   the first R bytes of the data as they are
//                 runs: a byte with the number of blocks, at most 127. With its highest bit set so many blocks follow,
//                 else one that is repeated.
//
// In version 1 the runs begin at offset 10 and a block is one byte.
#pragma once

#include "platform/base/stream.h"

#include <optional>

namespace kwv {

QByteArray PackRuns(QByteArrayView data, int block_length);
QByteArray UnpackRuns(QByteArrayView runs, int block_length);  // EReadError

void WriteCompressedData(TStream& stream, const QByteArray& data, int block_length);
// Nothing, and nothing is read, where no such data begins. Damaged data is an EReadError.
std::optional<QByteArray> ReadCompressedData(TStream& stream);

}  // namespace kwv
