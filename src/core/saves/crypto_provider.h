// Encrypts stored values, so that players can't simply read them. Not secure enough for real secrets, because
// the same input always gives the same output.
#pragma once

#include <array>

#include "base/files.h"

namespace core {

class ICryptoProvider {
 public:
  virtual ~ICryptoProvider() = default;
  // `clear` is the unencrypted input, and must not be empty.
  virtual base::Bytes EncryptBytes(std::span<const std::uint8_t> clear) const = 0;
  // Returns std::nullopt if the bytes can't be decrypted.
  virtual std::optional<base::Bytes> DecryptBytes(std::span<const std::uint8_t> cipher) const = 0;

  base::Bytes EncryptString(std::string_view text) const;
  std::optional<std::string> DecryptString(std::span<const std::uint8_t> cipher) const;
  // These functions return and expect the encrypted text as Base64.
  virtual std::string GetEncryptedString(std::string_view text) const;
  virtual std::optional<std::string> GetDecryptedString(std::string_view base64) const;
};

// AES-256 in CBC mode. The key and the initialisation vector are derived from the password and the salt.
class AesCryptoProvider final : public ICryptoProvider {
 public:
  // The password must not be empty, and the salt must have at least 8 bytes.
  AesCryptoProvider(std::string_view password, std::span<const std::uint8_t> salt);

  base::Bytes EncryptBytes(std::span<const std::uint8_t> clear) const override;
  std::optional<base::Bytes> DecryptBytes(std::span<const std::uint8_t> cipher) const override;

  // Returns `length` random bytes, none of which is 0.
  static base::Bytes GetSalt(std::uint8_t length);

 private:
  std::array<std::uint8_t, 32> _key;
  std::array<std::uint8_t, 16> _iv;
};

// A mock that returns all data unencrypted.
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
