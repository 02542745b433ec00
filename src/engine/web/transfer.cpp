#include "engine/web/transfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <array>

#include "base/files.h"

namespace engine {

namespace {
constexpr std::array MethodNames{"GET", "POST", "PUT", "DELETE", "HEAD"};
constexpr long MostRedirects = 10;
constexpr int NotModified = 304;

std::string_view WithoutBlanks(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \t\r\n");
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}
}  // namespace

Transfer::~Transfer() {
  Drop();
}

base::Path Transfer::LocalPath() const {
  std::string_view path = _address;
  if (path.starts_with("file://")) path.remove_prefix(7);
  if (!path.starts_with('/')) return {};
  path.remove_prefix(path.find_first_not_of('/') == std::string_view::npos ? 0
                                                                           : path.find_first_not_of('/') - 1);
  return path;
}

// --- sending

bool Transfer::OpenBody() {
  _bodySize = body.size();
  if (bodyFile.empty()) return true;
  std::error_code error;
  _bodySize = static_cast<std::size_t>(std::filesystem::file_size(bodyFile, error));
  _source = OpenFile(bodyFile, "rb");
  return !error && _source;
}

void* Transfer::Begin() {
  if (!OpenBody()) {
    Fail("Cannot read " + bodyFile.filename().string());
    return nullptr;
  }
  _handle = curl_easy_init();
  const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_handle, option, value); };
  set(CURLOPT_URL, _address.c_str());
  set(CURLOPT_PRIVATE, this);
  set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, MostRedirects);
  set(CURLOPT_TIMEOUT, static_cast<long>(std::max(timeout, 0)));
  set(CURLOPT_HTTP_CONTENT_DECODING, 0L);  // callers unpack by themselves
  set(CURLOPT_HEADERFUNCTION, &OnHeader);
  set(CURLOPT_HEADERDATA, this);
  set(CURLOPT_WRITEFUNCTION, &OnReceived);
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_READFUNCTION, &OnWanted);
  set(CURLOPT_READDATA, this);
  set(CURLOPT_SEEKFUNCTION, &OnRewind);
  set(CURLOPT_SEEKDATA, this);
  SetMethod();
  SetHeaders();
  return _handle;
}

void Transfer::SetMethod() {
  const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_handle, option, value); };
  if (_method == Method::Head) return set(CURLOPT_NOBODY, 1L);
  if (_method == Method::Put) {
    set(CURLOPT_UPLOAD, 1L);
    return set(CURLOPT_INFILESIZE_LARGE, static_cast<curl_off_t>(_bodySize));
  }
  if (_bodySize > 0 || _method == Method::Post) {
    set(CURLOPT_POST, 1L);
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_bodySize));
  }
  const bool isUsual = _method == Method::Post || (_method == Method::Get && _bodySize == 0);
  if (!isUsual) set(CURLOPT_CUSTOMREQUEST, MethodNames[static_cast<std::size_t>(_method)]);
}

void Transfer::SetHeaders() {
  const auto add = [this](const std::string& line) {
    _headerList = curl_slist_append(_headerList, line.c_str());
  };
  // An empty value needs this form, else the header would be left out.
  for (const auto& [name, value] : headers) add(value.empty() ? name + ";" : name + ": " + value);
  if (_bodySize > 0 && !headers.contains("Content-Type")) add("Content-Type: application/octet-stream");
  if (!headers.contains("Expect")) add("Expect:");  // nobody waits for leave to send
  curl_easy_setopt(_handle, CURLOPT_HTTPHEADER, _headerList);
}

std::size_t Transfer::OnWanted(char* data, std::size_t size, std::size_t count, void* self) {
  auto& transfer = *static_cast<Transfer*>(self);
  if (transfer._source) return std::fread(data, 1, size * count, transfer._source.get());
  const std::size_t part = std::min(size * count, transfer.body.size() - transfer._sent);
  std::copy_n(transfer.body.data() + transfer._sent, part, data);
  transfer._sent += part;
  return part;
}

// A redirect may ask for the body once more.
int Transfer::OnRewind(void* self, long long offset, int origin) {
  auto& transfer = *static_cast<Transfer*>(self);
  if (origin != SEEK_SET || offset < 0) return CURL_SEEKFUNC_CANTSEEK;
  if (transfer._source)
    return std::fseek(transfer._source.get(), static_cast<long>(offset), SEEK_SET) == 0 ? CURL_SEEKFUNC_OK
                                                                                        : CURL_SEEKFUNC_FAIL;
  transfer._sent = std::min(static_cast<std::size_t>(offset), transfer.body.size());
  return CURL_SEEKFUNC_OK;
}

// --- receiving

std::size_t Transfer::OnHeader(char* data, std::size_t size, std::size_t count, void* self) {
  auto& transfer = *static_cast<Transfer*>(self);
  const std::string_view line = WithoutBlanks({data, size * count});
  if (line.starts_with("HTTP/")) {
    // Another answer after a redirect: only the last one counts.
    transfer._statusLine = line;
    transfer.response.headers.clear();
  } else if (const std::size_t colon = line.find(':'); colon != std::string_view::npos) {
    const std::string_view value = WithoutBlanks(line.substr(colon + 1));
    const auto [entry, isNew] =
        transfer.response.headers.try_emplace(std::string(line.substr(0, colon)), value);
    if (!isNew) entry->second.append(", ").append(value);
  }
  return size * count;
}

std::size_t Transfer::OnReceived(char* data, std::size_t size, std::size_t count, void* self) {
  return static_cast<Transfer*>(self)->Receive(data, size * count) ? size * count : 0;
}

base::Path Transfer::PartFile() const {
  base::Path part = targetFile;
  part += ".part";
  return part;
}

// What an error says goes to memory, so that a file only ever holds what was asked for.
bool Transfer::Receive(const char* data, std::size_t size) {
  _received += size;
  long status = 0;
  if (_handle) curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
  if (targetFile.empty() || status >= 400) {
    response.body.insert(response.body.end(), data, data + size);
    return true;
  }
  if (!_target) {
    base::MakeFolder(targetFile.parent_path());
    _target = OpenFile(PartFile(), "wb");
  }
  return _target && std::fwrite(data, 1, size, _target.get()) == size;
}

// The new file takes the old one's place only when it is whole.
bool Transfer::KeepFile() {
  if (targetFile.empty() || response.status == NotModified || response.isHttpError) return true;
  if (!_target && !Receive("", 0)) return false;
  return std::fclose(_target.release()) == 0 && base::MoveFileOver(PartFile(), targetFile);
}

// --- the end

void Transfer::Fail(std::string reason) {
  response.isNetworkError = true;
  response.error = std::move(reason);
  Close();
}

void Transfer::Finish(int curlCode) {
  long status = 0;
  curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
  response.status = static_cast<int>(status);
  if (curlCode == CURLE_OPERATION_TIMEDOUT && timeout > 0) return Fail("Request timeout");
  if (curlCode != CURLE_OK) return Fail(curl_easy_strerror(static_cast<CURLcode>(curlCode)));
  response.isHttpError = status >= 400;
  if (response.isHttpError) response.error = _statusLine;
  if (!KeepFile()) return Fail("Cannot write " + targetFile.filename().string());
  Close();
}

void Transfer::FinishLocally() {
  const auto content = base::ReadFile(LocalPath());
  if (!content) return Fail("Cannot read " + LocalPath().filename().string());
  response.status = 200;
  if (!Receive(reinterpret_cast<const char*>(content->data()), content->size()) || !KeepFile())
    return Fail("Cannot write " + targetFile.filename().string());
  Close();
}

void Transfer::Close() {
  _hasEnded = true;
  if (_handle) curl_easy_cleanup(std::exchange(_handle, nullptr));
  curl_slist_free_all(std::exchange(_headerList, nullptr));
  _source.reset();
  if (!_target) return;
  _target.reset();
  base::DeleteFile(PartFile());
}

void Transfer::Drop() {
  request = nullptr;
  Close();
}

float Transfer::UploadProgress() const {
  curl_off_t sent = 0;
  if (!_handle || _bodySize == 0) return isDone ? 1 : 0;
  curl_easy_getinfo(_handle, CURLINFO_SIZE_UPLOAD_T, &sent);
  return std::min(static_cast<float>(sent) / static_cast<float>(_bodySize), 1.0f);
}

float Transfer::DownloadProgress() const {
  curl_off_t whole = 0;
  if (!_handle) return isDone ? 1 : 0;
  curl_easy_getinfo(_handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &whole);
  return whole > 0 ? std::min(static_cast<float>(_received) / static_cast<float>(whole), 1.0f) : 0;
}

}  // namespace engine
