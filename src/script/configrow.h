// Base of the classes that tools/typed-tables.lua makes from data/columns/ (docs/data.md).
#pragma once
#include "script/value.h"

// A row of a config table, or an empty handle. It refuses names of columns that are written in the code, as in
// type.Int("race"): call the column's function instead, type.race().
class ConfigRow : public script::Table {
  public:
    ConfigRow() = default;
    ConfigRow(std::nullptr_t) {}
    // Not for rows of another kind.
    template <std::same_as<script::Table> Row>
    ConfigRow(const Row& row) : Table(row) {}

    using Table::Int, Table::Number, Table::Text, Table::IsTrue, Table::Sub, Table::Func;
    template <size_t N, class... Fallback>
    void Int(const char (&)[N], Fallback...) const = delete;
    template <size_t N, class... Fallback>
    void Number(const char (&)[N], Fallback...) const = delete;
    template <size_t N, class... Fallback>
    void Text(const char (&)[N], Fallback...) const = delete;
    template <size_t N>
    void IsTrue(const char (&)[N]) const = delete;
    template <size_t N>
    void Sub(const char (&)[N]) const = delete;
    template <size_t N>
    void Func(const char (&)[N]) const = delete;
    using Table::operator[];
    template <size_t N>
    void operator[](const char (&)[N]) const = delete;
};

// A table whose fields are rows of one kind.
template <class Row>
class ConfigTable : public script::Table {
  public:
    ConfigTable() = default;
    template <std::same_as<script::Table> Rows>
    ConfigTable(const Rows& rows) : Table(rows) {}

    Row Sub(script::Key key) const { return Table::Sub(key); }
    std::vector<Row> Rows() const {
        const std::vector<script::Table> rows = Table::Rows();
        return {rows.begin(), rows.end()};
    }
};
