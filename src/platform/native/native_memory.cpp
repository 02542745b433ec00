#include "platform/native/native_memory.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace platform {

namespace {
// "9f1c…", 32 digits.
std::string MakeId() {
  std::string id;
  for (int i = 0; i < 8; ++i)
    id += base::Format("{0:X4}", static_cast<int>(base::Runtime::Current().random.Next() & 0xFFFF));
  return base::ToLower(id);
}

bool IsId(std::string_view text) {
  return !text.empty() &&
         std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; });
}
}  // namespace

NativeMemory::NativeMemory(base::Path file) : _file(std::move(file)) {
  if (const auto content = _file.Read()) {
    std::string error;
    if (auto data = core::FromJson<NativeMemoryData>(base::AsText(*content), &error))
      _data = *std::move(data);
    else
      _file.SetAside(error);
  }
  // A file with only the user's id is a new installation of that user.
  const bool isNew = _data.VardAppId.empty();
  // With a damaged id every server would refuse the player for ever.
  for (std::string* id : {&_data.Euid, &_data.VardAppId, &_data.InstallationId, &_data.AdvertisingId})
    if (!IsId(*id)) *id = MakeId();
  if (!isNew) return;
  _data.InstallDate = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow()) * 1000;
  Write();
}

void NativeMemory::SetEuid(std::string id) {
  _data.Euid = std::move(id);
  Write();
}

int NativeMemory::CountSession() {
  ++_data.Sessions;
  Write();
  return _data.Sessions;
}

void NativeMemory::Write() {
  if (!_file.Write(base::AsBytes(core::ToJson(_data))))
    base::LogWarning("NativeMemory", "cannot write " + _file.GetPath().string());
}

}  // namespace platform
