#include "app/debug/versioncheck.h"

#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "base/files.h"
#include "base/log.h"
#include "rules/records/playerdatamgr.h"

VersionCheck::VersionCheck(engine::Node& owner, std::function<void()> changed)
    : changed_(std::move(changed)) {
    if (GetManager<PlayerDataMgr>().m_nPlayerID == 0) {
        status_ = "未登陆";
        return;
    }
    AskServerQuietly(
        owner, request::Base_VersionCheck{.folders = {"res/config", "res/worldmap", "src"}},
        [this, &owner](const reply::Base_VersionCheck& reply) {
            files_ = reply.files;
            SetStatus(base::Format("版本比较中...%d/%d", 0, files_.size()));
            SetFrequenceCall(owner, 0.1, [this, &owner] {
                CompareFile();
                if (checked_ == files_.size()) SetFrequenceCall(owner, 0, nullptr);
            });
        },
        [this](const std::string& refusal) { SetStatus("服务器返回错误：" + refusal); });
}

void VersionCheck::SetStatus(std::string status) {
    status_ = std::move(status);
    if (changed_) changed_();
}

void VersionCheck::CompareFile() {
    for (int i = 0; i < 10 && checked_ < files_.size(); ++i) CompareFile(files_[checked_++]);
    SetStatus(checked_ < files_.size()
                  ? base::Format("版本比较中...%d/%d", checked_, files_.size())
                  : base::Format("比较结果：文件数量%d 不同数量 %d", files_.size(), differences_.size()));
}

void VersionCheck::CompareFile(const File& file) {
    std::string start = base::Format("%s crc %d / local ", file.path, file.checksum);
    auto content = base::TheFiles().Read(file.path);
    if (!content) {
        differences_.push_back(start + "not exist");
    } else if (uint32_t sum = base::FileChecksum(*content); sum != file.checksum) {
        differences_.push_back(start + base::Format("%d len %d", sum, content->size()));
    }
}
