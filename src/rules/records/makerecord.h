// Makes records as objects of their classes (typed.h), so that a "hero" is a record::hero.
#pragma once
#include "record/all.h"

template <class Kind>
using Plain = Kind;

namespace record {

template <template <class> class Made, class... Args>
struct Maker {
    using Make = std::shared_ptr<Record> (*)(const Args&...);
    template <class Kind>
    static std::shared_ptr<Record> New(const Args&... args) {
        // Not make_shared: it would compile half a dozen functions for each class.
        return std::shared_ptr<Record>(static_cast<Record*>(new Made<Kind>(args...)));
    }
    template <class... Kind>
    static std::unordered_map<std::string_view, Make> ForAll(Kinds<Kind...>*) {
        return {{Kind::recordTag, &New<Kind>}...};
    }
};

}  // namespace record

// Makes a Made<record::hero> for the tag "hero", and a Made<Record> for a tag that isn't among the kinds.
template <template <class> class Made, class Kinds = record::All, class... Args>
std::shared_ptr<Record> MakeRecord(const std::string& tag, const Args&... args) {
    using Maker = record::Maker<Made, Args...>;
    static const auto makers = Maker::ForAll(static_cast<Kinds*>(nullptr));
    const auto maker = makers.find(tag);
    return maker == makers.end() ? Maker::template New<Record>(args...) : maker->second(args...);
}
