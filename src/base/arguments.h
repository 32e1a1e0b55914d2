// Command-line arguments of a program.
#pragma once
#include <string>
#include <vector>

namespace base {

// "--help" as the first argument prints the usage and ends the program. An argument that doesn't fit ends it
// with a message, the usage and the exit code 2. A library such as CLI11 would do the same, but each program
// would take several seconds longer to compile.
class Arguments {
  public:
    Arguments(int count, char** words, const char* usage);

    // Options can be anywhere among the arguments. So a program reads them first, then the other arguments.
    bool TakeFlag(const std::string& option) { return std::erase(words_, option) > 0; }  // "--log"
    // Reads "--port 5001". Without the option, it returns false and `value` keeps its default.
    bool Read(const std::string& option, std::string& value);
    template <class T>
    void Read(const std::string& option, T& number) {
        if (std::string word; Read(option, word)) number = static_cast<T>(Number(word));
    }

    bool IsEmpty() const { return words_.empty(); }
    // Next() and NextNumber() remove the first argument and return it, or `other` if there is none.
    std::string Next(const std::string& other = "");
    template <class T>
    T NextNumber(T other) {
        return IsEmpty() ? other : static_cast<T>(Number(Next()));
    }
    void ExitIfAnyLeft() const;  // ends the program with an error if any arguments are left

    double Number(const std::string& word) const;
    [[noreturn]] void ExitWithError(const std::string& fault) const;

  private:
    std::vector<std::string> words_;
    const char* usage_;
};

}  // namespace base
