#include "base/system.h"

#include <unwind.h>

namespace base {

std::filesystem::path ProgramFolder() {
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
}

std::filesystem::path PackagedFolder() { return (ProgramFolder() / "../share/game").lexically_normal(); }

[[gnu::noinline]] int TakeStack(void** frames, int most) {
    struct Taken {
        void** frames;
        int most, count;
    } taken{frames, most, -1};  // this function itself isn't meant
    _Unwind_Backtrace(
        [](_Unwind_Context* context, void* data) {
            auto& into = *static_cast<Taken*>(data);
            if (into.count == into.most) return _URC_END_OF_STACK;
            if (into.count >= 0) into.frames[into.count] = reinterpret_cast<void*>(_Unwind_GetIP(context));
            ++into.count;
            return _URC_NO_REASON;
        },
        &taken);
    return std::max(taken.count, 0);
}

}  // namespace base
