// Ciphers for stored values. Equal inputs give equal outputs, so that an entry can be found by its encrypted
// key; this hides values from a casual look, it is no vault.
#pragma once

#include <array>

#include "base/files.h"

namespace core {

class ICryptoProvider {
 public:
  virtual ~ICryptoProvider() = default;
  // Empty input is a programming error.
  virtual base::Bytes EncryptBytes(std::span<const std::uint8_t> clear) const = 0;
  // None for what this provider did not encrypt.
  virtual std::optional<base::Bytes> DecryptBytes(std::span<const std::uint8_t> cipher) const = 0;

  base::Bytes EncryptString(std::string_view text) const;
  std::optional<std::string> DecryptString(std::span<const std::uint8_t> cipher) const;
  // As Base64.
  virtual std::string GetEncryptedString(std::string_view text) const;
  virtual std::optional<std::string> GetDecryptedString(std::string_view base64) const;
};

// AES with a key of 256 bits, in CBC mode; key and first block come from the password and the salt.
class AesCryptoProvider final : public ICryptoProvider {
 public:
  // Neither may be empty, and the salt has at least 8 bytes.
  AesCryptoProvider(std::string_view password, std::span<const std::uint8_t> salt);

  base::Bytes EncryptBytes(std::span<const std::uint8_t> clear) const override;
  std::optional<base::Bytes> DecryptBytes(std::span<const std::uint8_t> cipher) const override;

  // Random bytes without a zero among them.
  static base::Bytes GetSalt(std::uint8_t length);

 private:
  std::array<std::uint8_t, 32> _key;
  std::array<std::uint8_t, 16> _iv;
};

// Leaves everything as it is.
class MockCryptoProvider final : public ICryptoProvider {
 public:
  base::Bytes EncryptBytes(std::span<const std::uint8_t> clear) const override {
    return {clear.begin(), clear.end()};
  }
  std::optional<base::Bytes> DecryptBytes(std::span<const std::uint8_t> cipher) const override {
    return base::Bytes(cipher.begin(), cipher.end());
  }
  std::string GetEncryptedString(std::string_view text) const override { return std::string(text); }
  std::optional<std::string> GetDecryptedString(std::string_view text) const override {
    return std::string(text);
  }
};

}  // namespace core
