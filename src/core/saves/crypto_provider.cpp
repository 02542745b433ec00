#include "core/saves/crypto_provider.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "base/base64.h"

namespace core {

namespace {
using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
enum class CipherMode { Decrypt = 0, Encrypt = 1 };  // as OpenSSL numbers them

// Encrypts or decrypts the whole input at once.
std::optional<base::Bytes> RunCipher(std::span<const std::uint8_t> input, const std::uint8_t* key,
                                     const std::uint8_t* iv, CipherMode mode) {
  const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  base::Bytes output(input.size() + EVP_MAX_BLOCK_LENGTH);
  int updateSize = 0;
  int finalSize = 0;
  const bool isSuccess =
      context &&
      EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key, iv, static_cast<int>(mode)) == 1 &&
      EVP_CipherUpdate(context.get(), output.data(), &updateSize, input.data(),
                       static_cast<int>(input.size())) == 1 &&
      EVP_CipherFinal_ex(context.get(), output.data() + updateSize, &finalSize) == 1;
  if (!isSuccess) return std::nullopt;
  output.resize(static_cast<std::size_t>(updateSize + finalSize));
  return output;
}

std::uint8_t GetRandomNonZeroByte() {
  std::uint8_t byte = 0;
  while (byte == 0)
    if (RAND_bytes(&byte, 1) != 1) throw std::runtime_error("can't generate random numbers");
  return byte;
}
}  // namespace

base::Bytes ICryptoProvider::EncryptString(std::string_view text) const {
  return EncryptBytes(base::AsBytes(text));
}

std::optional<std::string> ICryptoProvider::DecryptString(std::span<const std::uint8_t> cipher) const {
  const auto clear = DecryptBytes(cipher);
  return clear ? std::optional<std::string>(base::AsText(*clear)) : std::nullopt;
}

std::string ICryptoProvider::GetEncryptedString(std::string_view text) const {
  const base::Bytes cipher = EncryptString(text);
  return base::ToBase64(cipher);
}

std::optional<std::string> ICryptoProvider::GetDecryptedString(std::string_view base64) const {
  const auto cipher = base::FromBase64(base64);
  return cipher ? DecryptString(*cipher) : std::nullopt;
}

AesCryptoProvider::AesCryptoProvider(std::string_view password, std::span<const std::uint8_t> salt) {
  if (password.empty()) throw std::invalid_argument("null or empty password");
  if (salt.empty()) throw std::invalid_argument("null or empty salt");
  constexpr std::size_t MinSaltSize = 8;
  if (salt.size() < MinSaltSize) throw std::invalid_argument("salt is shorter than 8 bytes");
  constexpr int DerivationRounds = 1000;
  std::array<std::uint8_t, sizeof _key + sizeof _iv> derived;
  if (PKCS5_PBKDF2_HMAC_SHA1(password.data(), static_cast<int>(password.size()), salt.data(),
                             static_cast<int>(salt.size()), DerivationRounds, derived.size(),
                             derived.data()) != 1)
    throw std::runtime_error("key derivation is not available");
  std::copy_n(derived.begin(), _key.size(), _key.begin());
  std::copy_n(derived.begin() + _key.size(), _iv.size(), _iv.begin());
}

base::Bytes AesCryptoProvider::EncryptBytes(std::span<const std::uint8_t> clear) const {
  if (clear.empty()) throw std::invalid_argument("data");
  auto cipher = RunCipher(clear, _key.data(), _iv.data(), CipherMode::Encrypt);
  if (!cipher) throw std::runtime_error("cipher is not available");
  return *std::move(cipher);
}

std::optional<base::Bytes> AesCryptoProvider::DecryptBytes(std::span<const std::uint8_t> cipher) const {
  if (cipher.empty()) return std::nullopt;
  return RunCipher(cipher, _key.data(), _iv.data(), CipherMode::Decrypt);
}

base::Bytes AesCryptoProvider::GetSalt(std::uint8_t length) {
  base::Bytes salt(length);
  for (std::uint8_t& byte : salt) byte = GetRandomNonZeroByte();
  return salt;
}

}  // namespace core
