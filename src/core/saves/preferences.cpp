#include "core/saves/preferences.h"

#include "engine/device/preferences.h"

namespace core {

namespace {
class StoredPreferences final : public IPreferences {
 public:
  explicit StoredPreferences(engine::Preferences& stored) : _stored(stored) {}
  bool Has(std::string_view key) const override { return _stored.Has(key); }
  std::optional<std::string> GetText(std::string_view key) const override { return _stored.GetText(key); }
  std::optional<int> GetNumber(std::string_view key) const override { return _stored.GetNumber(key); }
  void SetText(std::string_view key, std::string value) override { _stored.SetText(key, std::move(value)); }
  void Delete(std::string_view key) override { _stored.Delete(key); }
  void DeleteAll() override { _stored.DeleteAll(); }
  bool Flush() override { return _stored.Flush(); }

 private:
  engine::Preferences& _stored;
};
}  // namespace

std::unique_ptr<IPreferences> MakePreferences(engine::Preferences& stored) {
  return std::make_unique<StoredPreferences>(stored);
}

}  // namespace core
