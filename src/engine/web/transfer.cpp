#include "engine/web/transfer.h"

#include <unistd.h>

#include <algorithm>

#include "base/files.h"

namespace engine {

namespace {
constexpr int NotModified = 304;

float Fraction(std::uint64_t part, std::uint64_t whole) {
  return whole == 0 ? 0 : std::min(static_cast<float>(part) / static_cast<float>(whole), 1.0f);
}
}  // namespace

// --- sending

bool Transfer::Begin() {
  _state = State::OnTheWire;
  if (!body) Fail("Cannot read what is to be sent");
  return IsOnTheWire();
}

std::size_t Transfer::ReadBody(std::span<std::uint8_t> into) {
  if (!IsOnTheWire()) return 0;
  const std::size_t count = std::min<std::uint64_t>(into.size(), BodySize() - _sent);
  std::copy_n(body->data() + _sent, count, into.data());
  _sent += count;
  return count;
}

void Transfer::RewindBody(std::uint64_t offset) {
  _sent = std::min(offset, BodySize());
}

// --- receiving

base::Path Transfer::PartFile() const {
  return base::Path(targetFile) += ".part";
}

bool Transfer::IsWithinLimit(std::uint64_t size) {
  const std::uint64_t usual = GoesToFile() ? LargestFile : LargestBody;
  if (size > sizeLimit.value_or(usual)) Fail("The answer is too large");
  return IsOnTheWire();
}

bool Transfer::Expect(std::uint64_t size) {
  if (!IsWithinLimit(size)) return false;
  _expected = size;
  // Reserve the memory now. Growing the buffer later would copy megabytes within one frame.
  if (!GoesToFile()) response.body.reserve(size);
  return true;
}

bool Transfer::Receive(std::span<const std::uint8_t> bytes) {
  if (!IsWithinLimit(_received + bytes.size())) return false;
  _received += bytes.size();
  if (!GoesToFile()) {
    response.body.insert(response.body.end(), bytes.begin(), bytes.end());
    return true;
  }
  if (!_target) {
    base::MakeFolder(targetFile.parent_path());
    _target = FileAt(PartFile(), "wb");
  }
  if (!_target || (!bytes.empty() && std::fwrite(bytes.data(), bytes.size(), 1, _target.get()) != 1))
    FailToWrite();
  return IsOnTheWire();
}

// --- completion

void Transfer::Finish(std::string statusLine) {
  if (!IsOnTheWire()) return;
  response.isHttpError = response.status >= 400;
  if (response.isHttpError) response.error = std::move(statusLine);
  if (!GoesToFile() || response.status == NotModified) return Drop();
  if (!Receive({})) return;  // an empty response creates an empty file
  _state = State::Flushing;
  _flush = Job(_engine, [file = _target.get(), isFlushed = &_isFlushed] {
    *isFlushed = std::fflush(file) == 0 && fsync(fileno(file)) == 0;
  });
}

// Replaces the old file only once the new one is completely on the disk.
bool Transfer::HasEnded() {
  if (_state == State::Flushing && _flush.IsDone()) {
    if (_isFlushed && base::MoveFileOver(PartFile(), targetFile)) {
      _target.reset();
      Drop();
    } else {
      FailToWrite();
    }
  }
  return _state == State::Ended;
}

void Transfer::FailToWrite() {
  Fail(std::string(CannotWriteError) + targetFile.filename().string());
}

void Transfer::Fail(std::string reason) {
  if (_state == State::Ended) return;
  response.isNetworkError = true;
  response.error = std::move(reason);
  Drop();
}

void Transfer::Drop() {
  _state = State::Ended;
  _flush.Wait();
  if (!_target) return;
  _target.reset();
  base::DeleteFile(PartFile());
}

float Transfer::UploadProgress() const {
  return Fraction(_sent, BodySize());
}

float Transfer::DownloadProgress() const {
  return Fraction(_received, _expected);
}

}  // namespace engine
