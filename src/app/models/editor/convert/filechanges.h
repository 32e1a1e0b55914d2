// The files that a conversion will write and remove once all of it has succeeded.
#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

class FileChanges {
  public:
    void Write(const std::string& path, const std::string& text, const std::string& dataFile = {});
    void Remove(const std::string& folder);
    // Files as they will be after the conversion. The files of a folder are sorted.
    std::optional<std::string> Read(const std::string& path) const;
    std::vector<std::string> List(const std::string& folder) const;
    // The data file from which this file has its rows, in the same order. This is the file itself, unless
    // Write was called with another one.
    std::string DataFileOf(const std::string& path) const;
    void Apply() const;  // throws when a file can't be written

  private:
    bool IsRemoved(const std::string& path) const;

    std::set<std::string> removed_;  // folders whose files are removed, except those that are written again
    std::map<std::string, std::string> written_;  // texts by path
    std::map<std::string, std::string> dataFiles_;
};
