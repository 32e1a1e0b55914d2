// Requests of the developer console.
#include <filesystem>

#include "base/files.h"
#include "devserver/server.h"

namespace dev {
namespace {

void ModifyRecord(Lord& lord, const TqrNetMsg& request) {
    std::string tag = request.ReadString();
    Row& row = lord.FindOrThrow(tag, {{"dataId", request.ReadLLong()}});
    std::string field = request.ReadString();
    bool isText = row.Get(field).IsText();
    row.Set(field, isText ? Datum(request.ReadString()) : request.ReadDatum<Datum>());
    lord.SendChanges();
}

// The names of all game files below a folder, with checksums of their content.
std::map<std::string, uint32_t> Checksums(const std::string& folder) {
    namespace fs = std::filesystem;
    std::map<std::string, uint32_t> sums;
    for (const std::string& path : base::TheFiles().SearchPaths()) {
        std::error_code error;
        for (fs::recursive_directory_iterator file(path + "/" + folder, error), end; !error && file != end;
             file.increment(error))
            if (file->is_regular_file()) sums[fs::relative(file->path(), path).string()] = 0;
    }
    for (auto& [name, sum] : sums) sum = base::FileChecksum(base::TheFiles().Read(name).value_or(""));
    return sums;
}

const OnRequest versions{[](Lord&, const request::Base_VersionCheck& request) {
    std::map<std::string, uint32_t> sums;
    for (const std::string& folder : request.folders)
        if (folder == "res/config" || folder == "res/worldmap") sums.merge(Checksums(folder.substr(4)));
    reply::Base_VersionCheck reply{.files = {}};
    for (const auto& [path, sum] : sums) reply.files.push_back({.path = path, .checksum = sum});
    return reply;
}};

}  // namespace

void LetConsoleModifyRecords() { static const OnMessage modify{MSG_TAG::Cheat_ModifyData, ModifyRecord}; }

}  // namespace dev
