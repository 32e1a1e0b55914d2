// The list of files that a version of the game consists of.
//
//     {"version": "1.5", "versions": "1", "time": 1798880000, "assets": {"config/item/1.lua": {"sha256": "...", "size": 120}}}
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace update {

struct Asset {
    std::string sha256;  // lower-case hexadecimal
    int64_t size = 0;
    bool operator==(const Asset&) const = default;
};

struct Manifest {
    std::string version;  // major "." minor
    // Major versions that are replaced by this version even if their minor version is higher.
    std::string versions;
    std::map<std::string, Asset> assets;
    int64_t time = 0;  // when the manifest was made, in seconds since 1970

    // Throws with the cause. Rejects absolute paths, ".." and malformed hashes, since files
    // are written to these paths.
    static Manifest Parse(std::string_view text);
    std::string Text() const;
};

struct Version {
    std::string major;
    double minor = 0;
    explicit Version(const std::string& text);
};

std::string Sha256(std::string_view content);

// Ed25519 signatures. Keys and signatures are hexadecimal texts.
bool IsSigned(std::string_view content, const std::string& signature, const std::string& publicKey);
std::string Sign(std::string_view content, const std::string& privateKey);
std::string PublicKeyOf(const std::string& privateKey);

}  // namespace update
