/*
 * Holds one request while it passes through the states New, Transferring, Flushing and Ended. The
 * transport pulls the body with ReadBody() and pushes the response with Expect() and Receive(),
 * into memory or into a temporary file. Finish() or Fail() closes the exchange. With a file,
 * Finish() only starts a flush, and FinishIfFileIsWritten() has to be called until that is done.
 */
#include "engine/web/transfer.h"

#include <unistd.h>

#include <algorithm>

#include "base/files.h"

namespace engine {

namespace {
constexpr int NotModified = 304;

float GetProgress(std::uint64_t completed, std::uint64_t total) {
  return total == 0 ? 0 : std::min(static_cast<float>(completed) / static_cast<float>(total), 1.0f);
}
}  // namespace

// --- sending

bool Transfer::Begin() {
  _state = State::Transferring;
  // Fail() must come after the state is set, or Transferring would overwrite Ended.
  if (!body) Fail("Cannot read the data to send");
  return IsTransferring();
}

std::size_t Transfer::ReadBody(std::span<std::uint8_t> buffer) {
  if (!IsTransferring()) return 0;
  const std::size_t count = std::min<std::uint64_t>(buffer.size(), BodySize() - _sentBytes);
  std::copy_n(body->data() + _sentBytes, count, buffer.data());
  _sentBytes += count;
  return count;
}

void Transfer::RewindBody(std::uint64_t offset) {
  // Clamped, because ReadBody() subtracts this from the body's size, and the unsigned result would
  // wrap around below zero.
  _sentBytes = std::min(offset, BodySize());
}

// --- receiving

base::Path Transfer::TemporaryFile() const {
  return base::Path(targetFile) += ".part";
}

bool Transfer::IsWithinLimit(std::uint64_t size) {
  const std::uint64_t defaultLimit = WritesToFile() ? MaxResponseFileSize : MaxBodySize;
  if (size > sizeLimit.value_or(defaultLimit)) Fail("The response is too large");
  return IsTransferring();
}

bool Transfer::Expect(std::uint64_t size) {
  if (!IsWithinLimit(size)) return false;
  _expectedBytes = size;
  // Reserve the memory now. Growing the buffer later would copy megabytes within one frame.
  if (!WritesToFile()) response.body.reserve(size);
  return true;
}

bool Transfer::CreateTemporaryFile() {
  base::MakeFolder(targetFile.parent_path());
  _openFile = OpenFileAt(TemporaryFile(), "wb");
  if (!_openFile) FailToWrite();
  return IsTransferring();
}

bool Transfer::Receive(std::span<const std::uint8_t> bytes) {
  // Checks the running total, since the announced size may be missing or too low.
  if (!IsWithinLimit(_receivedBytes + bytes.size())) return false;
  _receivedBytes += bytes.size();
  if (!WritesToFile()) {
    response.body.insert(response.body.end(), bytes.begin(), bytes.end());
    return true;
  }
  if (!_openFile && !CreateTemporaryFile()) return false;
  // fwrite() returns 0 for an empty block, which isn't an error.
  const bool isWritten = bytes.empty() || std::fwrite(bytes.data(), bytes.size(), 1, _openFile.get()) == 1;
  if (!isWritten) FailToWrite();
  return IsTransferring();
}

// --- completion

void Transfer::Finish(std::string statusLine) {
  if (!IsTransferring()) return;
  response.isHttpError = response.status >= 400;
  if (response.isHttpError) response.error = std::move(statusLine);
  // A 304 response brings no new data, so the existing file stays as it is.
  if (!WritesToFile() || response.status == NotModified) return End();
  // If the response is empty, the file hasn't been created yet.
  if (!_openFile && !CreateTemporaryFile()) return;
  _state = State::Flushing;
  _flush = Job(_engine, [file = _openFile.get(), isFlushed = &_isFlushed] {
    *isFlushed = std::fflush(file) == 0 && fsync(fileno(file)) == 0;
  });
}

// Replaces the old file, but only once the new one is completely on disk.
void Transfer::FinishIfFileIsWritten() {
  if (_state != State::Flushing || !_flush.IsDone()) return;
  if (!_isFlushed || !base::MoveFileOver(TemporaryFile(), targetFile)) return FailToWrite();
  // Closing the file here tells End() that there is no temporary file to delete. If the move
  // fails, the file is still open, and End() deletes it.
  _openFile.reset();
  End();
}

void Transfer::FailToWrite() {
  Fail(std::string(CannotWriteError) + targetFile.filename().string());
}

void Transfer::Fail(std::string reason) {
  // The first reason stands; later failures don't replace it.
  if (_state == State::Ended) return;
  response.isNetworkError = true;
  response.error = std::move(reason);
  End();
}

void Transfer::End() {
  _state = State::Ended;
  // The flush job uses raw pointers to the file and to `_isFlushed`, so it must be over before
  // either goes away.
  _flush.Wait();
  if (!_openFile) return;
  _openFile.reset();
  base::DeleteFile(TemporaryFile());
}

float Transfer::UploadProgress() const {
  return GetProgress(_sentBytes, BodySize());
}

float Transfer::DownloadProgress() const {
  // Stays 0 if the size was never announced.
  return GetProgress(_receivedBytes, _expectedBytes);
}

}  // namespace engine
