// Counts every allocation of the program that includes it, in one file only.
#pragma once
#include <cstdlib>
#include <new>

inline long allocations = 0;

// Kept out of line: the compiler else sees malloc's memory meet operator delete.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
