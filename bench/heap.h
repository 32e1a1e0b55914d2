// Counts the program's heap without the memory that the graphics driver allocates for itself, such as the
// compiled shaders of a software renderer, which no device has. Include it in one file of a program: it
// replaces the library's functions.
#pragma once
#include <link.h>
#include <malloc.h>

#include <atomic>
#include <cstdint>
#include <cstring>
#include <new>

extern "C" {
void* __libc_malloc(size_t size);
void* __libc_calloc(size_t count, size_t size);
void* __libc_realloc(void* block, size_t size);
void* __libc_memalign(size_t alignment, size_t size);
void __libc_free(void* block);
}

namespace heap {

inline std::atomic<int64_t> programBytes = 0;

struct Range {
    uintptr_t first = 0, last = 0;
};
inline Range driver[32];  // address ranges of the driver's code
inline std::atomic<int> driverRanges = 0;

// Finds the driver's code. Call this after the graphics context has been created. Earlier allocations count
// as the program's own.
inline void FindDriver() {
    dl_iterate_phdr(
        [](dl_phdr_info* library, size_t, void*) {
            for (const char* part : {"_dri", "gallium", "LLVM", "GLES", "EGL", "glapi", "SDL2-2"})
                if (std::strstr(library->dlpi_name, part))
                    for (int i = 0; i < library->dlpi_phnum && driverRanges < 32; ++i)
                        if (const auto& segment = library->dlpi_phdr[i];
                            segment.p_type == PT_LOAD && (segment.p_flags & PF_X)) {
                            uintptr_t first = library->dlpi_addr + segment.p_vaddr;
                            driver[driverRanges] = {first, first + segment.p_memsz};
                            ++driverRanges;
                        }
            return 0;
        },
        nullptr);
}

// The addresses of the driver's blocks, so that their release isn't counted as the program's. This is an open
// hash table with a fixed size, since it can't allocate memory itself.
constexpr size_t slots = size_t{1} << 22;
inline std::atomic<uintptr_t> blocks[slots];
constexpr uintptr_t freed = 1;

inline size_t SlotFor(uintptr_t block) { return (block >> 4) * 0x9E3779B97F4A7C15u >> 42; }

inline void* CountAllocation(void* block, void* caller) {
    if (!block) return block;
    auto size = static_cast<int64_t>(malloc_usable_size(block));
    auto from = reinterpret_cast<uintptr_t>(caller);
    for (int i = 0; i < driverRanges; ++i) {
        if (from < driver[i].first || from >= driver[i].last) continue;
        for (size_t at = SlotFor(reinterpret_cast<uintptr_t>(block));; at = (at + 1) % slots)
            if (uintptr_t former = blocks[at];
                former <= freed &&
                blocks[at].compare_exchange_strong(former, reinterpret_cast<uintptr_t>(block)))
                return block;
    }
    programBytes += size;
    return block;
}

inline void CountRelease(void* block) {
    if (!block) return;
    auto size = static_cast<int64_t>(malloc_usable_size(block));
    for (size_t at = SlotFor(reinterpret_cast<uintptr_t>(block)); blocks[at]; at = (at + 1) % slots)
        if (blocks[at] == reinterpret_cast<uintptr_t>(block)) {
            blocks[at] = freed;
            return;
        }
    programBytes -= size;
}

}  // namespace heap

#define CALLER __builtin_return_address(0)
extern "C" {
void* malloc(size_t size) { return heap::CountAllocation(__libc_malloc(size), CALLER); }
void* calloc(size_t count, size_t size) { return heap::CountAllocation(__libc_calloc(count, size), CALLER); }
void* memalign(size_t alignment, size_t size) {
    return heap::CountAllocation(__libc_memalign(alignment, size), CALLER);
}
void* aligned_alloc(size_t alignment, size_t size) {
    return heap::CountAllocation(__libc_memalign(alignment, size), CALLER);
}
int posix_memalign(void** block, size_t alignment, size_t size) {
    *block = heap::CountAllocation(__libc_memalign(alignment, size), CALLER);
    return *block ? 0 : 12;  // ENOMEM
}
void* realloc(void* block, size_t size) {
    heap::CountRelease(block);
    return heap::CountAllocation(__libc_realloc(block, size), CALLER);
}
void free(void* block) {
    heap::CountRelease(block);
    __libc_free(block);
}
}
void* operator new(size_t size) {
    if (void* block = heap::CountAllocation(__libc_malloc(size), CALLER)) return block;
    throw std::bad_alloc();
}
void operator delete(void* block) noexcept { free(block); }
void operator delete(void* block, size_t) noexcept { free(block); }
#undef CALLER
