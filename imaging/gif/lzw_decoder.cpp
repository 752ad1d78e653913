#include "imaging/gif/gif_errors.h"
#include "imaging/gif/lzw.h"
#include "platform/base/large_pages.h"

namespace kwv {

namespace {

constexpr int StringCount = 4096;  // codes have 12 bits at most

// The bytes of all blocks in one piece, as far as they are there.
QByteArray JoinBlocks(const QByteArray& data, qsizetype at) {
    QByteArray joined;
    joined.reserve(data.size() + qsizetype(sizeof(std::uint32_t)));  // for the reader
    PreferLargePages(joined.data(), std::size_t(data.size()));
    while (at < data.size() && data[at] != 0) {
        const int length = std::uint8_t(data[at++]);
        joined.append(data.constData() + at, std::min<qsizetype>(length, data.size() - at));
        at += length;
    }
    return joined;
}

// Takes codes out of a row of bytes, lowest bits first.
class CodeReader {
public:
    explicit CodeReader(QByteArray bytes) : bit_count_(bytes.size() * 8), bytes_(std::move(bytes)) {
        bytes_.append(sizeof(std::uint32_t), '\0');  // the last code, too, is read by four bytes
    }

    bool HasCode(int size) const { return position_ + size <= bit_count_; }
    int Read(int size) {
        std::uint32_t bits;
        std::memcpy(&bits, bytes_.constData() + position_ / 8, sizeof bits);
        bits >>= position_ % 8;
        position_ += size;
        return int(bits & ((1u << size) - 1));
    }

private:
    std::int64_t bit_count_, position_ = 0;
    QByteArray bytes_;
};

// A string is found where it stood first, among the pixels that are there already.
struct String {
    std::int32_t Begin = 0, Length = 0;
};

// What the codes stand for. They get longer as there are more of them.
class StringTable {
public:
    explicit StringTable(int first_code) : first_code_(first_code) { Clear(); }

    void Clear() {
        count_ = first_code_;
        code_size_ = std::bit_width(unsigned(first_code_));
    }
    void Add(String string) {
        if (count_ == StringCount)
            return;
        strings_[std::size_t(count_++)] = string;
        if (count_ == 1 << code_size_ && count_ < StringCount)
            ++code_size_;
    }
    bool Has(int code) const { return code < count_; }
    const String& operator[](int code) const { return strings_[std::size_t(code)]; }
    int CodeSize() const { return code_size_; }

private:
    const int first_code_;  // those below it are pixels and signs
    int count_ = 0, code_size_ = 0;
    std::array<String, StringCount> strings_;
};

// May write up to so many bytes behind the string: most are short, and this copies them in one go.
constexpr int Excess = 16;

void Copy(const std::uint8_t* from, int length, std::uint8_t* to) {
    if (length <= Excess)
        std::memmove(to, from, Excess);
    else
        std::memmove(to, from, std::size_t(length));
    // Where a string is its predecessor and one pixel more, that pixel is the first one just written.
    to[length - 1] = from[length - 1];
}

}  // namespace

// Each code brings one pixel more than the longest before it, at most.
std::int64_t MostPixelsIn(const QByteArray& data) {
    const std::int64_t codes = data.isEmpty() ? 0 : data.size() * 8 / (std::uint8_t(data[0]) + 1);
    return codes * std::min<std::int64_t>(codes, StringCount);
}

std::vector<std::uint8_t> LzwDecode(const QByteArray& data, std::int64_t pixel_count, int bits,
                                    const PercentDone& progress) {
    const int pixel_size = data.isEmpty() ? 0 : std::uint8_t(data[0]);
    if (pixel_size < 2 || pixel_size > 9) {
        ReportCorruption(QStringLiteral("GIF code size not in range 2 to 9"));
        return {};
    }
    const int clear_code = 1 << pixel_size, end_code = clear_code + 1, pixel_mask = (1 << bits) - 1;
    CodeReader codes(JoinBlocks(data, 1));
    // Memory is taken only for pixels that can come.
    const auto wanted = std::int32_t(std::min(pixel_count, MostPixelsIn(data)));
    std::vector<std::uint8_t> pixels;
    pixels.reserve(std::size_t(wanted) + StringCount + Excess);
    PreferLargePages(pixels.data(), pixels.capacity());
    pixels.resize(pixels.capacity());

    StringTable strings(end_code + 1);
    String last;  // empty at the beginning and after a clear code
    std::int32_t done = 0, next_report = progress ? 0 : wanted;
    while (done < wanted && codes.HasCode(strings.CodeSize())) {
        if (done >= next_report) {
            progress(int(std::int64_t(done) * 100 / wanted));
            next_report += wanted / 100 + 1;
        }
        const int code = codes.Read(strings.CodeSize());
        if (code == end_code)
            break;
        if (code == clear_code) {
            strings.Clear();
            last = {};
            continue;
        }
        if (last.Length > 0)
            strings.Add({last.Begin, last.Length + 1});
        if (!strings.Has(code)) {
            ReportCorruption(QStringLiteral("GIF encoded data is corrupt"));
            break;
        }
        if (code < clear_code) {
            pixels[std::size_t(done)] = std::uint8_t(code & pixel_mask);
            last = {done, 1};
        } else {
            const String& string = strings[code];
            Copy(&pixels[std::size_t(string.Begin)], string.Length, &pixels[std::size_t(done)]);
            last = {done, string.Length};
        }
        done += last.Length;
    }
    pixels.resize(std::size_t(std::min(done, wanted)));
    return pixels;
}

}  // namespace kwv
