// Converts the designers' spreadsheets into the tables that the game reads.
// "EditorConfig/xlsconvert/config.json" defines which ones, and how each is split into files and changed.
#pragma once
#include "app/models/editor/convert/filechanges.h"
#include "rules/managers.h"
#include "script/value.h"

class TemplateConvertor final : public ManagerBase {
  public:
    // Later files override earlier ones, field by field.
    void LoadConfig(const std::vector<std::string>& files);
    // Writes everything or, after an error, nothing. The error names the place in the sheet.
    void Convert();

    // `outPathRep` in the configuration changes the paths of output files.
    std::string ReplaceOutPath(const std::string& path) const;
    void WriteStringToFile(const std::string& path, const std::string& text) const;
    void removeDirectory(const std::string& path) const;

    // Files as they will be after the running conversion.
    std::optional<std::string> Read(const std::string& path) const;
    std::vector<std::string> List(const std::string& folder) const;
    // The data file of the sheet from which a file of this conversion has its rows.
    std::string DataFileOf(const std::string& path) const;

    script::Table config;

  private:
    void ConvertAll() const;
    void ConvertTable(const std::string& file) const;
    void WriteTable(const std::string& file, const script::Table& rows, const script::Table& rule) const;
    void ConvertExtraTables(const script::Table& entry) const;
    void ConvertExtraFile(const std::string& file, const std::string& output,
                          const script::Table& entry) const;
    void RunInitPasses() const;

    std::unique_ptr<FileChanges> changes_;  // only while a conversion runs
};

inline TemplateConvertor& Convertor() { return GetManager<TemplateConvertor>(); }
