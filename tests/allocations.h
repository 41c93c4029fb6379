// Counts every allocation of the program that includes it, in one file only.
#pragma once
#include <atomic>
#include <cstdlib>
#include <malloc.h>
#include <new>

inline std::atomic<long> allocations = 0, bytesHeld = 0;   // the second: what has been allocated and not freed

// Kept out of line: the compiler else sees malloc's memory meet operator delete.
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    void* memory = std::malloc(size ? size : 1);
    if (!memory) return nullptr;
    allocations.fetch_add(1, std::memory_order_relaxed);
    bytesHeld.fetch_add(long(malloc_usable_size(memory)), std::memory_order_relaxed);
    return memory;
}
[[gnu::noinline]] void* operator new(std::size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    bytesHeld.fetch_sub(long(malloc_usable_size(memory)), std::memory_order_relaxed);
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { operator delete(memory); }
