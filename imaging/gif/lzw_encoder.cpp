#include "imaging/gif/lzw.h"

namespace kwv {

namespace {

constexpr std::size_t CodeCount = 4096;
constexpr int LastCode = 4094;  // after it everything starts anew

// The place of a string that is another one and a pixel more. Runs of one colour lie side by side.
std::uint32_t Place(int prefix, std::uint8_t pixel) { return pixel * std::uint32_t(CodeCount) + std::uint32_t(prefix); }

}  // namespace

LzwEncoder::LzwEncoder(int bits)
    : clear_code_(1 << std::max(bits, 2)), size_(std::max(bits, 2) + 1), strings_(CodeCount << bits) {
    data_.append(char(size_ - 1));
    Restart();
}

void LzwEncoder::Restart() {
    Write(clear_code_);
    last_code_ = clear_code_ + 1;
    size_ = std::bit_width(unsigned(last_code_));
    for (const std::uint32_t place : used_)
        strings_[place] = 0;
    used_.clear();
}

int LzwEncoder::NextCode() {
    if (++last_code_ == 1 << size_)
        ++size_;
    return last_code_;
}

void LzwEncoder::Add(std::span<const std::uint8_t> pixels) {
    int prefix = prefix_;
    for (const std::uint8_t pixel : pixels) {
        if (prefix < 0) {
            prefix = pixel;
            continue;
        }
        const std::uint32_t place = Place(prefix, pixel);
        if (const int known = strings_[place]) {
            prefix = known;
            continue;
        }
        Write(prefix);
        prefix = pixel;
        strings_[place] = std::uint16_t(NextCode());
        used_.push_back(place);
        if (last_code_ == LastCode) {
            Write(prefix);
            Restart();
            prefix = -1;
        }
    }
    prefix_ = prefix;
}

QByteArray LzwEncoder::Finish() {
    if (prefix_ >= 0) {
        Write(prefix_);
        NextCode();  // whoever reads it counts on
    }
    Write(clear_code_ + 1);
    const int rest = (bit_count_ + 7) / 8;
    std::memcpy(&block_[std::size_t(block_length_)], &bits_, std::size_t(rest));
    block_length_ += rest;
    while (block_length_ > 0)
        WriteBlock(std::min(block_length_, BlockSize));
    data_.append('\0');
    return std::move(data_);
}

void LzwEncoder::Write(int code) {
    bits_ |= std::uint64_t(code) << bit_count_;
    bit_count_ += size_;
    if (bit_count_ < 32)
        return;
    std::memcpy(&block_[std::size_t(block_length_)], &bits_, sizeof(std::uint32_t));
    block_length_ += int(sizeof(std::uint32_t));
    bits_ >>= 32;
    bit_count_ -= 32;
    if (block_length_ >= BlockSize)
        WriteBlock(BlockSize);
}

void LzwEncoder::WriteBlock(int length) {
    data_.append(char(length));
    data_.append(block_.data(), length);
    block_length_ -= length;
    std::copy_n(block_.data() + length, block_length_, block_.data());
}

}  // namespace kwv
