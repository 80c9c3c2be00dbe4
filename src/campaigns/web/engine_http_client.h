/*
 * Supplies the sending for SendAsync of the base class, which writes the message as JSON and makes
 * a response of the status. The address is looked up at each Send, and an empty one ends it with
 * 0.
 */
#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "campaigns/logger.h"
#include "campaigns/web/http_client.h"

namespace campaigns {

// Over the real web.
class EngineHttpClient final : public IHttpClient {
 public:
  EngineHttpClient(std::string url, ILiveOpsLogger& logger) : url_(std::move(url)), logger_(logger) {}

  const std::string& Url() const override { return url_; }
  void SetUrl(std::string url) override { url_ = std::move(url); }

 private:
  base::Task<std::int32_t> Send(std::string path, HttpMethod method, std::string json, ReadData readData) override;
  void TellUnreadable(const std::string& answer, const base::Problems& problems) const;
  void Log(std::initializer_list<std::string_view> parts) const;

  std::string url_;
  // Must outlive the client.
  ILiveOpsLogger& logger_;
};

}  // namespace campaigns
