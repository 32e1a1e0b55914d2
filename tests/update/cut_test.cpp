// Interrupts an update before each change on the disk, as if the program was killed or the power failed.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "base/files.h"
#include "base/format.h"
#include "update/memoryupdate.h"

using namespace update;
using base::Files;

namespace {

// Files that lose their content at the interruption. It can be any unsynced file, because disks write in any
// order.
enum class Lost { Nothing, Unsynced, UnsyncedButTheLast };
struct {
    int changesLeft = -1;  // -1: no interruption
    Lost lost = Lost::Nothing;
    std::set<std::string> unsynced;
    std::string last;
} cut;

void BeforeChange() {
    if (cut.changesLeft < 0 || cut.changesLeft-- > 0) return;
    if (cut.lost == Lost::UnsyncedButTheLast) cut.unsynced.erase(cut.last);
    if (cut.lost != Lost::Nothing)
        for (const std::string& file : cut.unsynced) truncate(file.c_str(), 0);
    _exit(0);
}

}  // namespace

// These functions replace those of the C library.
extern "C" int rename(const char* from, const char* to) noexcept {
    BeforeChange();
    if (cut.unsynced.erase(from) || std::string_view(from).ends_with(".new"))
        cut.unsynced.insert(cut.last = to);
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}
extern "C" int unlinkat(int folder, const char* path, int flags) noexcept {
    BeforeChange();
    return static_cast<int>(syscall(SYS_unlinkat, folder, path, flags));
}
extern "C" int syncfs(int) noexcept {
    BeforeChange();
    cut.unsynced.clear();
    return 0;
}

namespace {

struct CutUpdate : MemoryUpdate {
    // Returns the result of `run`, 0 if it was interrupted, or a negative number if it hung or crashed.
    static int InOwnProgram(const std::function<int()>& run) {
        const pid_t child = fork();
        if (child == 0) {
            constexpr unsigned hangs = 30;
            alarm(hangs);
            _exit(run());
        }
        int status = 0;
        waitpid(child, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    std::string All() { return Read("a.txt") + ", " + Read("sub/c.txt") + ", " + Read("gone.txt"); }
};

}  // namespace

TEST_F(CutUpdate, LeavesOneVersionCompleteAndIsFinishedNextTime) {
    constexpr int finished = 1, isOlder = 2, isNewer = 3;
    const std::string older = "a of 1.4, none, there", newer = "a of 1.5, c, none";
    for (const Lost lost : {Lost::Nothing, Lost::Unsynced, Lost::UnsyncedButTheLast}) {
        int moment = 0, ended = 0;
        for (; ended == 0; ++moment) {
            SCOPED_TRACE(base::Format("moment %d, lost: %d", moment, static_cast<int>(lost)));
            SetUp();
            Publish("1.4", {{"a.txt", "a of 1.4"}, {"gone.txt", "there"}});
            ASSERT_EQ(Run(), Code::Finished);
            Publish("1.5", {{"a.txt", "a of 1.5"}, {"sub/c.txt", "c"}});
            ended = InOwnProgram([&] {
                cut = {moment, lost, {}, {}};
                return Run() == Code::Finished ? finished : isOlder;
            });
            ASSERT_TRUE(ended == 0 || ended == finished) << ended;
            const int start = InOwnProgram([&] {
                Manager();
                return All() == older ? isOlder : All() == newer ? isNewer : finished;
            });
            EXPECT_TRUE(start == isOlder || start == isNewer) << start;
            EXPECT_EQ(InOwnProgram([&] {
                          Run();
                          return All() == newer ? isNewer : isOlder;
                      }),
                      isNewer);
        }
        EXPECT_GT(moment, 10);
    }
}

TEST_F(CutUpdate, UpdatesOfAnOlderPackageAreRemoved) {
    constexpr int finished = 1, isRight = 2, isWrong = 3;
    int moment = 0;
    for (int ended = 0; ended == 0; ++moment) {
        SCOPED_TRACE(moment);
        SetUp();
        ASSERT_EQ(Run(), Code::Finished);
        Files::WritePath(folder + "/package/manifests/resource.manifest",
                         Make("1.6", {{"a.txt", "own a"}}).Text());
        Files::WritePath(folder + "/package/a.txt", "own a");
        Publish("1.7", {{"a.txt", "own a"}, {"sub/c.txt", "newer c"}});
        ended = InOwnProgram([&] {
            cut = {moment, Lost::Nothing, {}, {}};
            Manager();
            return finished;
        });
        EXPECT_EQ(InOwnProgram([&] {
                      Run();
                      return All() == "own a, newer c, none" ? isRight : isWrong;
                  }),
                  isRight);
    }
    EXPECT_GT(moment, 3);
}
