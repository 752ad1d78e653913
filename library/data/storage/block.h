// An array of plain values that may be very long. Unlike std::vector it grows a little, and shrinks, without a second
// copy of itself, leaves new elements untouched, and lies in huge pages where the system has them.
#pragma once

#include "platform/base/large_pages.h"

#include <algorithm>
#include <cstdlib>
#include <new>
#include <type_traits>
#include <utility>

namespace kwv {

// The length to which something grows that has become too short: by half while it is small, then only by a little.
constexpr std::size_t WithSpare(std::size_t needed) {
    return needed + std::max(std::min<std::size_t>(needed / 2, 1 << 15), needed / 32) + 8;
}

template <class T>
class Block {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    Block() = default;
    explicit Block(std::size_t size) { Resize(size); }
    Block(Block&& other) noexcept { *this = std::move(other); }
    Block& operator=(Block&& other) noexcept {
        std::swap(data_, other.data_);
        std::swap(size_, other.size_);
        std::swap(capacity_, other.capacity_);
        return *this;
    }
    ~Block() { std::free(data_); }

    // As the standard library calls them, so that a block is a range.
    std::size_t size() const { return size_; }
    T* begin() { return data_; }
    T* end() { return data_ + size_; }
    const T* begin() const { return data_; }
    const T* end() const { return data_ + size_; }
    T& operator[](std::size_t index) { return data_[index]; }
    const T& operator[](std::size_t index) const { return data_[index]; }

    std::size_t Capacity() const { return capacity_; }
    void Reserve(std::size_t capacity) {
        if (capacity > capacity_)
            Reallocate(capacity);
    }
    void GiveBackMemory(std::size_t spare = 0) {
        if (size_ + spare < capacity_)
            Reallocate(size_ + spare);
    }

    // Takes exactly the memory that is needed. New elements have no value yet.
    void Resize(std::size_t size) {
        Reserve(size);
        size_ = size;
    }
    void Resize(std::size_t size, const T& value) {
        const std::size_t kept = std::min(size_, size);
        Resize(size);
        std::fill(data_ + kept, end(), value);
    }

    // Answers the end, behind which so many elements may be written. GrowTo then makes them part of the block.
    T* RoomFor(std::size_t count) {
        if (size_ + count > capacity_)
            Reallocate(2 * (size_ + count));
        return end();
    }
    void GrowTo(const T* new_end) { size_ = std::size_t(new_end - data_); }
    void Append(const T* values, std::size_t count) { GrowTo(std::copy_n(values, count, RoomFor(count))); }

private:
    // A small step is left to realloc, which can take it without a copy. For a large one the pages are asked for first,
    // before the copy touches them.
    void Reallocate(std::size_t capacity) {
        const std::size_t bytes = std::max<std::size_t>(capacity * sizeof(T), 1);
        const bool is_copied = capacity >= 2 * capacity_;
        T* const moved =
            static_cast<T*>(is_copied ? std::malloc(bytes) : std::realloc(static_cast<void*>(data_), bytes));
        if (!moved)
            throw std::bad_alloc();
        PreferLargePages(moved, bytes);
        if (is_copied) {
            std::copy_n(data_, size_, moved);
            std::free(data_);
        }
        data_ = moved;
        capacity_ = capacity;
    }

    T* data_ = nullptr;
    std::size_t size_ = 0, capacity_ = 0;
};

}  // namespace kwv
