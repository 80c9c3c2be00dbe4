/*
 * Stands in for the pre-bid service: it keeps the settings and requests in public fields and
 * answers every load by isFailing alone, not by key or test mode.
 */
#pragma once
#include <vector>

#include "sdk/i_pre_bids.h"
#include "sdk/write_down.h"

namespace sdk {

// Answers at once, each time with the same.
struct SimulatedPreBids final : IPreBids {
  std::string appKey;  // empty before the start
  bool isLogging = false;
  bool isInTestMode = false;
  bool isFailing = false;
  std::vector<PreBidRequest> requests;

  void Start(const std::string& key) override { appKey = key; }
  void SetLogging(bool isEnabled) override { isLogging = isEnabled; }
  void SetTestMode(bool isEnabled) override { isInTestMode = isEnabled; }
  void Load(const PreBidRequest& request, Answer succeeded, Answer failed) override {
    WriteDown(requests, request);
    // Exactly one of the two is called, and before Load returns, so the caller's state must be
    // ready by then.
    isFailing ? failed(std::string("no bid")) : succeeded(std::string("a bid"));
  }
};

}  // namespace sdk
