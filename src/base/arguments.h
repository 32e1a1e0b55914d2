// Command-line arguments of a program.
#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

namespace base {

// "--help" as the first argument prints the usage and ends the program. An argument that doesn't fit ends it
// with a message, the usage and the exit code 2.
class Arguments {
  public:
    Arguments(int count, char** words, const char* usage);

    bool IsEmpty() const { return words_.empty(); }
    // Next() and NextNumber() remove the first argument and return it, or `other` if there is none.
    std::string Next(const std::string& other = "");
    double NextNumber(double other);
    bool Take(const char* word);  // removes the first argument if it is this word; returns whether it was
    // Reads all remaining arguments as pairs: "--port 5001".
    void ReadPairs(const std::map<std::string, std::variant<std::string*, double*>>& values);
    void End() const;  // ends the program with an error if any arguments are left

    double Number(const std::string& word) const;
    [[noreturn]] void Refuse(const std::string& fault) const;

  private:
    std::vector<std::string> words_;
    const char* usage_;
};

}  // namespace base
