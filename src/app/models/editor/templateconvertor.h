// Turns the designers' spreadsheets into the tables that the game reads.
// "EditorConfig/xlsconvert/config.json" says which, and how each is cut into files and changed on its way.
#pragma once
#include "app/models/editor/convert/filechanges.h"
#include "rules/managers.h"
#include "script/value.h"

class TemplateConvertor final : public ManagerBase {
  public:
    void LoadConfig(
        const std::vector<std::string>& files);  // later ones override earlier ones, field by field
    // Writes all or, when something is wrong, nothing: the error names the place in the sheet.
    void Convert();

    // Paths of output pass through the configuration's `outPathRep`.
    std::string ReplaceOutPath(const std::string& path) const;
    void WriteStringToFile(const std::string& path, const std::string& text) const;
    void removeDirectory(const std::string& path) const;

    // Files as the conversion that runs will leave them.
    std::optional<std::string> Read(const std::string& path) const;
    std::vector<std::string> List(const std::string& folder) const;
    // Where the rows of a file come from that this conversion has written: a sheet's data file.
    std::string DataFileOf(const std::string& path) const;

    script::Table config;

  private:
    void ConvertAll() const;
    void ConvertTable(const std::string& file) const;
    void WriteTable(const std::string& file, const script::Table& rows, const script::Table& rule) const;
    void ConvertExtra(const script::Table& entry) const;
    void ConvertExtraFile(const std::string& file, const std::string& output,
                          const script::Table& entry) const;
    void RunInitPasses() const;

    std::unique_ptr<FileChanges> changes_;  // while a conversion runs
};

inline TemplateConvertor& Convertor() { return GetManager<TemplateConvertor>(); }
