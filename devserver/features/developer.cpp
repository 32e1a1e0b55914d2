// Requests of the developer console.
#include <filesystem>

#include "base/files.h"
#include "devserver/server.h"
#include "native/tags/session.h"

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

const OnMessage versions{MSG_TAG::Base_VersionCheck, [](Lord& lord, const TqrNetMsg& request) {
    std::map<std::string, uint32_t> sums;
    for (int count = request.ReadCount(); count > 0; --count) {
        std::string folder = request.ReadString();
        if (folder == "res/config" || folder == "res/worldmap") sums.merge(Checksums(folder.substr(4)));
    }
    TqrNetMsg reply(request.Tag());
    reply.Write("").Write(static_cast<int64_t>(sums.size()));
    for (const auto& [name, sum] : sums) reply.Write(name).Write(static_cast<int64_t>(sum));
    lord.Send(reply);
}};

}  // namespace

void LetConsoleModifyRecords() { static const OnMessage modify{MSG_TAG::Cheat_ModifyData, ModifyRecord}; }

}  // namespace dev
