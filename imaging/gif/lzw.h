// How GIF packs pixels: strings that were there before are replaced by codes of 3 to 12 bits. In front stands the size
// of the first codes, less one. The codes follow in blocks of up to 255 bytes, each with its length; a 0 ends them.
#pragma once

#include <QByteArray>
#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

namespace kwv {

using PercentDone = std::function<void(int percent)>;

// Pixels as they are stored, one byte each. They are fewer than asked for when the data ends early or is damaged. A
// picture of so many bits a pixel has no higher indexes.
std::vector<std::uint8_t> LzwDecode(const QByteArray& data, std::int64_t pixel_count, int bits,
                                    const PercentDone& progress = {});

// No more pixels than these can come out of the data.
std::int64_t MostPixelsIn(const QByteArray& data);

class LzwEncoder {
public:
    explicit LzwEncoder(int bits);  // for each pixel, 1 to 8

    void Add(std::span<const std::uint8_t> pixels);
    QByteArray Finish();

private:
    void Restart();
    int NextCode();
    void Write(int code);
    void WriteBlock(int length);

    static constexpr int BlockSize = 255;

    QByteArray data_;
    const int clear_code_;  // the next one ends the data
    int size_, last_code_ = 0;
    int prefix_ = -1;                     // the string so far; none at the beginning
    std::vector<std::uint16_t> strings_;  // the codes of those that were there; 0 for all others
    std::vector<std::uint32_t> used_;     // where these codes stand

    std::uint64_t bits_ = 0;  // that wait to be written, the first one lowest
    int bit_count_ = 0;
    std::array<char, BlockSize + sizeof(std::uint64_t)> block_{};
    int block_length_ = 0;
};

}  // namespace kwv
