// Turns the designers' spreadsheets into the tables that the game reads.
// "EditorConfig/xlsconvert/config.json" says which, and how each is cut into files and changed on its way.
#pragma once
#include "rules/managers.h"
#include "script/value.h"

class TemplateConvertor final : public ManagerBase {
  public:
    void LoadConfig(
        const std::vector<std::string>& files);  // later ones override earlier ones, field by field
    void Convert();

    // Paths of output pass through the configuration's `outPathRep`.
    std::string ReplaceOutPath(const std::string& path) const;
    void WriteStringToFile(const std::string& path, const std::string& text) const;
    void removeDirectory(const std::string& path) const;

    script::Table config;

  private:
    void ConvertTable(const std::string& file) const;
    void WriteTable(const std::string& name, const script::Table& rows, const script::Table& rule) const;
    void ConvertExtra(const script::Table& entry) const;
    void ConvertExtraFile(const std::string& file, const std::string& output,
                          const script::Table& entry) const;
    void RunInitPasses() const;
};

inline TemplateConvertor& Convertor() { return GetManager<TemplateConvertor>(); }
