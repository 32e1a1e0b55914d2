// An update server in memory and a packaged game, without a screen.
#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "base/clock.h"
#include "base/files.h"
#include "update/assetsmanager.h"

struct MemoryUpdate : testing::Test {
    const std::string privateKey = std::string(64, '7');
    std::string folder = std::filesystem::temp_directory_path() / ("update_test" + std::to_string(getpid()));
    std::map<std::string, std::string> server, copies;  // `copies`: responses in a web cache, by address
    bool keepsCopies = false;
    std::function<void()> whileChecked;  // called between the check and the download
    std::vector<std::string> errors;

    void SetUp() override {
        // Version requests contain the time, which must go on. Another test may have stopped the clock.
        base::SetClock(nullptr);
        base::Files::RemovePath(folder);
        base::Files::WritePath(folder + "/package/manifests/resource.manifest",
                               Make("1.3", {{"a.txt", "old a"}, {"b.txt", "b"}}).Text());
        base::Files::WritePath(folder + "/package/a.txt", "old a");
        base::TheFiles().AddSearchPath(folder + "/package");
        Publish("1.5", {{"a.txt", "new a"}, {"b.txt", "b"}, {"sub/c.txt", "c"}});
    }
    void TearDown() override { base::Files::RemovePath(folder); }

    static update::Manifest Make(const std::string& version,
                                 const std::map<std::string, std::string>& files) {
        update::Manifest manifest{version, "", {}};
        for (auto& [path, content] : files)
            manifest.assets[path] = {update::Sha256(content), static_cast<int64_t>(content.size())};
        return manifest;
    }
    void Publish(const std::string& version, const std::map<std::string, std::string>& files) {
        server = files;
        server["version.json"] = R"({"version":")" + version + "\"}";
        server["resource.manifest"] = Make(version, files).Text();
        server["resource.manifest.sig"] = update::Sign(server["resource.manifest"], privateKey);
    }
    std::unique_ptr<update::AssetsManager> Manager() {
        const auto fetch = [this](const std::string& name, int64_t limit, const auto& arriving,
                                  const auto& answer) {
            auto found = server.find(name.substr(0, name.find('?')));
            if (found == server.end() || static_cast<int64_t>(found->second.size()) > limit)
                return answer(std::nullopt, "not there");
            arriving(static_cast<int64_t>(found->second.size() / 2));
            const auto copy = copies.emplace(name, found->second).first;
            answer(keepsCopies ? copy->second : found->second, "");
        };
        return std::make_unique<update::AssetsManager>(update::AssetsManager::Source{
            "manifests/resource.manifest", folder + "/store", "", update::PublicKeyOf(privateKey), fetch});
    }
    // Checks and updates as UpdateFlow does. Returns the last event's code.
    update::Code Run() {
        const auto manager = Manager();
        update::Code code{};
        manager->listener = [&](const update::Event& event) {
            if (event.code == update::Code::Progress) return;
            code = event.code;
            if (!event.message.empty()) errors.push_back(event.message);
        };
        manager->Check();
        if (code != update::Code::NewVersionFound) return code;
        if (auto then = std::exchange(whileChecked, nullptr)) then();
        manager->Update();
        return code;
    }
    std::string Read(const std::string& name) { return base::TheFiles().Read(name).value_or("none"); }
};
