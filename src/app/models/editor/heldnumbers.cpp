#include "app/models/editor/heldnumbers.h"

#include <filesystem>
#include <fstream>

#include "app/models/editor/editor.h"
#include "base/files.h"

using base::FileLock;

HeldNumbers::~HeldNumbers() {
    if (lock_) base::Files::RemovePath(note_);
}

std::set<double> HeldNumbers::IdsInOtherEditors() const {
    std::set<double> numbers;
    for (const std::string& path : ListFilesIn(std::filesystem::path(list_).parent_path())) {
        if (!path.starts_with(list_ + ".open") || path == note_) continue;
        if (FileLock(path, FileLock::Mode::Try).IsHeldElsewhere()) {
            std::ifstream note(path);
            for (double id = 0; note >> id;) numbers.insert(id);
        } else {
            base::Files::RemovePath(path);
        }
    }
    return numbers;
}

void HeldNumbers::Publish(const std::set<double>& own) {
    if (lock_ && !std::filesystem::exists(note_)) lock_.reset();  // the folder was cleaned
    for (int number = 1; !lock_; ++number) {
        note_ = list_ + ".open" + std::to_string(number);
        auto lock = std::make_unique<FileLock>(note_, FileLock::Mode::Try);
        if (!lock->IsHeldElsewhere()) lock_ = std::move(lock);
    }
    std::ofstream note(note_);  // written in place, since a new file wouldn't be locked
    note.precision(17);
    for (const double id : own) note << id << "\n";
}
