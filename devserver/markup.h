// Texts that each client reads in his own language: the Chinese source and what fills its places.
#pragma once
#include <string>
#include <vector>

namespace dev {

struct Filled {
    const char* place;  // "name" for {name}
    std::string value;
};
std::string Markup(const std::string& source, const std::vector<Filled>& places = {});

}  // namespace dev
