#include "core/reports/fallback_data.h"

#include "base/text.h"

namespace core {

namespace {
std::string GetExceptionMessage(const std::exception_ptr& exception) {
  try {
    if (exception) std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown exception";
  }
  return {};
}
}  // namespace

std::string StorageFallbackData::ToString() const {
  return base::Format(R"({{"Code": {0},"Available":{1},"Required":{2}}})", Code(), AvailableSpace,
                      RequiredStorageSpace);
}

std::string NetworkFallbackData::ToString() const {
  return base::Format(R"({{"Code": {0}}})", Code());
}

std::string ExceptionFallbackData::ToString() const {
  return base::Format(R"({{"Code": {0},"Message":"{1}"}})", Code(), GetExceptionMessage(Exception));
}

std::string MessageFallbackData::ToString() const {
  return base::Format(R"({{"Code": {0},"Message":"{1}"}})", Code(), Message);
}

std::string ServerFallbackData::ToString() const {
  return base::Format(R"({{"Code": {0},"Message":"{1}","ServerCode":{2},"Url":"{3}"}})", Code(), Message,
                      ServerCode, Url);
}

}  // namespace core
