/*
 * Gives the SHA-256 of a text as raw bytes, not hex digits, so zero bytes can occur in it.
 */
#include "server/Digest.h"

#include <sodium.h>

namespace server {

std::string digest(const std::string& text) {
    std::string bytes(crypto_hash_sha256_BYTES, '\0');
    crypto_hash_sha256(reinterpret_cast<unsigned char*>(bytes.data()),
                       reinterpret_cast<const unsigned char*>(text.data()), text.size());
    return bytes;
}

} // namespace server
