/*
 * Makes creatives from a queue of models, with at most one loop running at a time. For each model
 * it fetches the pictures and then the file, builds the creative and hands it to the container, or
 * tells the container to leave that model out. The client may end during any wait, so IsAlive() is
 * asked after each one before members are used again.
 */
#include "campaigns/creatives/creative_processor.h"

#include <utility>
#include <vector>

#include "base/waits.h"

namespace campaigns {

namespace {

// The pointers lead into the model's layout, so they hold only as long as the layout isn't
// changed.
std::vector<PictureLayoutValue*> PicturesOf(CreativeModel& model) {
  std::vector<PictureLayoutValue*> pictures;
  for (auto& element : model.layout)
    if (auto* picture = std::get_if<ElementLayout<PictureLayoutValue>>(&element); picture && picture->value)
      pictures.push_back(&*picture->value);
  return pictures;
}

}  // namespace

CreativeProcessor::CreativeProcessor(const base::Kept& client, ILiveOpsFileDownloader& files, PictureLoader& pictures,
                                     PopupServices services, CreateLayoutInteractivity createLayoutInteractivity,
                                     ICreativeContainer& container)
    : ClientPart(client),
      files_(files),
      pictures_(pictures),
      services_(std::move(services)),
      createLayoutInteractivity_(std::move(createLayoutInteractivity)),
      container_(container) {}

void CreativeProcessor::ProcessCreativeModel(CreativeModelPtr model) {
  queue_.push_back(std::move(model));
  // The model in work stays at the front until it is done. A size of 1 therefore means that no
  // loop is running; a second model makes it 2 and is left to the loop that is.
  if (queue_.size() == 1) base::Detach(ProcessQueue());
}

base::Task<> CreativeProcessor::ProcessQueue() {
  while (!queue_.empty()) {
    co_await base::NextFrame();
    if (!IsAlive()) co_return;
    try {
      co_await Process(queue_.front());
    } catch (const std::exception&) {
      // Logged and passed over, so that the models behind this one still get their turn.
      base::Context::Current().Log().Exception(std::current_exception(), "who received a creative");
    }
    if (!IsAlive()) co_return;
    queue_.pop_front();
  }
}

base::Task<> CreativeProcessor::Process(CreativeModelPtr model) {
  // Null goes on as an arrival, which the piggy bank container needs to complete its pair.
  if (!model) co_return container_.EnqueueCreative(nullptr);
  auto file = co_await Fetch(model);
  // Fetch() also gives null when the client has ended. Asked first, so that this isn't logged as a
  // failed download.
  if (!IsAlive()) co_return;
  if (!file) {
    services_.logger.LogError("[QLXLiveOps][Creative] Failed to download creative " + model->internalName);
    co_return container_.LeaveOut(*model);
  }
  const auto creative =
      std::make_shared<Creative>(model, std::move(file), createLayoutInteractivity_(*model), services_);
  // Subscribed before the container gets the creative, because a listener there may close it at
  // once. The lambda holds a plain pointer: a shared one, kept in the creative's own event, would
  // keep the creative alive by itself.
  creative->closed.SubscribeOnce([this, model, closed = creative.get()] {
    for (auto* picture : PicturesOf(*model)) picture->picture.reset();
    container_.ReleaseCreative(*closed);
  });
  container_.EnqueueCreative(creative);
}

base::Task<std::shared_ptr<ILiveOpsFile>> CreativeProcessor::Fetch(CreativeModelPtr model) {
  try {
    // The first picture that throws ends the whole fetch, and the file is then not asked for.
    for (auto* picture : PicturesOf(*model)) {
      picture->picture = co_await pictures_.LoadPictureAsync(picture->url);
      if (!IsAlive()) co_return nullptr;
    }
    co_return co_await files_.DownloadFileAsync(model->downloadFileModel);
  } catch (const std::exception&) {
    base::Context::Current().Log().Exception(std::current_exception(), model->internalName);
  }
  co_return nullptr;
}

}  // namespace campaigns
