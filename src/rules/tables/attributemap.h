// Named numbers of a hero or a soldier, such as attack, defence and hp.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "script/value.h"

class AttributeMap {
  public:
    AttributeMap() {}
    explicit AttributeMap(const script::Table& row);

    double operator[](std::string_view name) const;  // 0 if absent
    double& operator[](std::string_view name);       // created if absent
    const double* Find(std::string_view name) const;
    double* Find(std::string_view name) { return const_cast<double*>(std::as_const(*this).Find(name)); }

    auto begin() const { return fields_.begin(); }
    auto end() const { return fields_.end(); }
    auto begin() { return fields_.begin(); }
    auto end() { return fields_.end(); }
    size_t size() const { return fields_.size(); }

    operator script::Value() const;  // a new table

  private:
    std::vector<std::pair<std::string, double>> fields_;  // in the order in which they were added
};
