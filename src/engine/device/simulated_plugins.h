#pragma once
#include "engine/device/native_plugins.h"

// The simulations, for whoever wants to change what they answer or to see what they were asked.
namespace engine {

struct SimulatedCommandLine final : ICommandLinePlugin {
  std::map<std::string, std::string, std::less<>> options;
  std::optional<std::string> Get(std::string_view name) override;
};

// Of the device in the context.
struct SimulatedLanguageCode final : ILanguageCodePlugin {
  std::string GetDefaultLocale() override;
};

struct SimulatedMemory final : IMemoryPlugin {
  NativeMemoryInfo info{6'442'450'944, 3'221'225'472, false};
  NativeMemoryInfo GetMemoryInfo() override { return info; }
};

// Both count the frames' real time.
struct SimulatedStartupTime final : IStartupTimePlugin {
  std::int64_t GetElapsedTimeSinceInitMs() override;
  std::int64_t GetElapsedTimeSinceProcessStartMs() override;
};

struct SimulatedLog final : ILogPlugin {
  std::optional<int> level;
  void SetLogLevel(int newLevel) override { level = newLevel; }
};

// Answers on the next frame.
struct SimulatedNativePopup final : INativePopupPlugin {
  struct Popup {
    std::string title, message, yes;
    std::optional<std::string> no;
  };
  std::vector<Popup> shown;
  std::optional<bool> answer = true;  // nothing: it stays open
  void ShowPopup(std::string title, std::string message, std::string yes, std::optional<std::string> no) override;
  // Presses a button of the popup that stayed open.
  static void Answer(bool isYes);
};

// Answers on the next frame.
struct SimulatedReview final : IReviewPlugin {
  int requests = 0;
  void RequestReview(std::string object, std::string operation) override;
};

}  // namespace engine
