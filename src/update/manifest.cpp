#include "update/manifest.h"

#include <openssl/evp.h>

#include <nlohmann/json.hpp>

#include "base/format.h"

namespace update {
namespace {

using KeyPtr = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using ContextPtr = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

std::string ToHex(std::string_view bytes) {
    std::string text;
    for (char byte : bytes) text += base::Format("%02x", static_cast<int>(static_cast<unsigned char>(byte)));
    return text;
}

std::string FromHex(std::string_view text) {
    std::string bytes;
    auto digit = [](char c) {
        return c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
    };
    for (size_t i = 0; i + 1 < text.size(); i += 2) {
        int high = digit(text[i]), low = digit(text[i + 1]);
        if (high < 0 || low < 0) return {};
        bytes += static_cast<char>(high * 16 + low);
    }
    return bytes;
}

const unsigned char* AsBytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

bool IsSafePath(const std::string& path) {
    if (path.empty() || path.front() == '/' || path.find('\\') != std::string::npos ||
        path.find('\0') != std::string::npos)
        return false;
    return ("/" + path + "/").find("/../") == std::string::npos;
}

}  // namespace

Manifest Manifest::Parse(std::string_view text) {
    auto json = nlohmann::json::parse(text);
    Manifest manifest;
    manifest.version = json.at("version").get<std::string>();
    manifest.versions = json.value("versions", "");
    manifest.time = json.value("time", int64_t{0});
    for (const auto& [path, entry] : json.at("assets").items()) {
        Asset asset{entry.at("sha256").get<std::string>(), entry.at("size").get<int64_t>()};
        if (!IsSafePath(path))
            throw std::runtime_error("the manifest names a file outside its folder: " + path);
        if (FromHex(asset.sha256).size() != 32 || asset.size < 0)
            throw std::runtime_error("the manifest's entry of " + path + " is broken");
        manifest.assets.emplace(path, asset);
    }
    return manifest;
}

std::string Manifest::Text() const {
    nlohmann::json json{
        {"version", version}, {"versions", versions}, {"time", time}, {"assets", nlohmann::json::object()}};
    for (const auto& [path, asset] : assets)
        json["assets"][path] = {{"sha256", asset.sha256}, {"size", asset.size}};
    return json.dump(1);
}

Version::Version(const std::string& text) {
    size_t dot = text.find('.');
    major = text.substr(0, dot);
    if (dot != std::string::npos) minor = std::strtod(text.c_str() + dot + 1, nullptr);
}

std::string Sha256(std::string_view content) {
    unsigned char digest[32];
    unsigned length = sizeof digest;
    EVP_Digest(content.data(), content.size(), digest, &length, EVP_sha256(), nullptr);
    return ToHex({reinterpret_cast<char*>(digest), length});
}

bool IsSigned(std::string_view content, const std::string& signature, const std::string& publicKey) {
    std::string key = FromHex(publicKey), signatureBytes = FromHex(signature);
    KeyPtr pkey(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, AsBytes(key), key.size()),
                EVP_PKEY_free);
    ContextPtr context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    return pkey && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, pkey.get()) == 1 &&
           EVP_DigestVerify(context.get(), AsBytes(signatureBytes), signatureBytes.size(), AsBytes(content),
                            content.size()) == 1;
}

namespace {
KeyPtr ReadPrivateKey(const std::string& hex) {
    std::string key = FromHex(hex);
    KeyPtr pkey(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, AsBytes(key), key.size()),
                EVP_PKEY_free);
    if (!pkey) throw std::runtime_error("the private key must have 64 hexadecimal digits");
    return pkey;
}
}  // namespace

std::string Sign(std::string_view content, const std::string& privateKey) {
    KeyPtr pkey = ReadPrivateKey(privateKey);
    ContextPtr context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    unsigned char signature[64];
    size_t length = sizeof signature;
    if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, pkey.get()) != 1 ||
        EVP_DigestSign(context.get(), signature, &length, AsBytes(content), content.size()) != 1)
        throw std::runtime_error("the manifest can't be signed");
    return ToHex({reinterpret_cast<char*>(signature), length});
}

std::string PublicKeyOf(const std::string& privateKey) {
    unsigned char key[32];
    size_t length = sizeof key;
    EVP_PKEY_get_raw_public_key(ReadPrivateKey(privateKey).get(), key, &length);
    return ToHex({reinterpret_cast<char*>(key), length});
}

}  // namespace update
