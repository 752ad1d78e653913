#include "library/foundation/drawing/compressed_data.h"

namespace kwv {

namespace {

constexpr QByteArrayView Signature = "XDBM";
constexpr int HeadLength = 10;
constexpr int MostBlocks = 125;  // that are written in one run
constexpr int DifferentBlocks = 0x80, CountOfBlocks = 0x7F;

// Ten bytes can stand for a thousand. No picture in a form has more than this.
constexpr qsizetype MostBytes = 128 << 20;

EReadError Damaged() { return EReadError(u"The compressed bitmap is damaged"_tr); }

}  // namespace

QByteArray PackRuns(QByteArrayView data, int block_length) {
    const qsizetype blocks = data.size() / block_length;
    const auto block = [&](qsizetype index) { return data.sliced(index * block_length, block_length); };
    QByteArray runs;
    for (qsizetype first = 0; first < blocks;) {
        const bool repeats = first + 1 < blocks && block(first) == block(first + 1);
        qsizetype next = first + 1;
        while (next < blocks && next - first < MostBlocks && (block(next - 1) == block(next)) == repeats)
            ++next;
        if (!repeats && next < blocks && next - first < MostBlocks)
            --next;  // the last one begins a run of equal ones
        const int count = int(next - first);
        runs.append(char(repeats ? count : count | DifferentBlocks));
        runs.append(data.sliced(first * block_length, (repeats ? 1 : count) * block_length));
        first = next;
    }
    return runs;
}

QByteArray UnpackRuns(QByteArrayView runs, int block_length) {
    const auto for_each_run = [&](const auto& take) {
        for (qsizetype at = 0; at < runs.size();) {
            const int control = std::uint8_t(runs[at++]);
            const int count = control & CountOfBlocks;
            const bool repeats = !(control & DifferentBlocks);
            const qsizetype stored = (repeats ? 1 : count) * block_length;
            if (stored > runs.size() - at)
                throw Damaged();
            take(runs.sliced(at, stored), repeats ? count : 1);
            at += stored;
        }
    };
    qsizetype size = 0;
    for_each_run([&](QByteArrayView blocks, int times) { size += blocks.size() * times; });
    if (size > MostBytes)
        throw EReadError(u"The compressed bitmap is too large"_tr);

    QByteArray data;
    data.reserve(size);
    for_each_run([&](QByteArrayView blocks, int times) {
        for (int i = 0; i < times; ++i)
            data.append(blocks);
    });
    return data;
}

void WriteCompressedData(TStream& stream, const QByteArray& data, int block_length) {
    const qsizetype rest = data.size() % block_length;
    QByteArray body;
    body.append(char(block_length)).append(char(rest)).append(data.first(rest));
    body.append(PackRuns(QByteArrayView(data).sliced(rest), block_length));
    stream.WriteNumber(std::int32_t(body.size()));
    stream.WriteBytes(Signature.toByteArray());
    stream.WriteNumber(std::int16_t(2));
    stream.WriteBytes(body);
}

std::optional<QByteArray> ReadCompressedData(TStream& stream) {
    if (stream.Left() < HeadLength)
        return {};
    const std::int64_t start = stream.Position();
    const auto length = stream.ReadNumber<std::int32_t>();
    if (stream.ReadBytes(Signature.size()) != Signature) {
        stream.SetPosition(start);
        return {};
    }
    const auto version = stream.ReadNumber<std::int16_t>();
    if ((version != 1 && version != 2) || length < 0 || length > stream.Left())
        throw Damaged();
    const QByteArray body = stream.ReadBytes(length);
    if (version == 1)
        return UnpackRuns(body, 1);
    if (length < 2)
        throw Damaged();
    const int block_length = std::uint8_t(body[0]), rest = std::uint8_t(body[1]);
    if (rest >= block_length || rest > length - 2)
        throw Damaged();
    return body.sliced(2, rest) + UnpackRuns(QByteArrayView(body).sliced(2 + rest), block_length);
}

}  // namespace kwv
