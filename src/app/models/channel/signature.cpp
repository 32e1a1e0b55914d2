#include "app/models/channel/signature.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace {

std::string Base64(const unsigned char* bytes, size_t size) {
    std::string text(4 * ((size + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes, static_cast<int>(size));
    return text;
}

}  // namespace

std::string DoBase64_HMACSHA1(const std::string& key, const std::string& text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()),
         reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest, &size);
    return Base64(digest, size);
}
