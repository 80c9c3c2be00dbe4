/*
 * Takes a WebM file apart into the packed pictures and sound of a film. ReadWebm hands the whole
 * file to libwebm's parser, which reports to a collector: track entries settle which tracks are
 * kept, each block picks the list that its frames go to, and each frame adds its bytes there.
 * Times are worked out as a block begins, so the tick length, the tracks and the cluster's time
 * must have come before it.
 */
#include "engine/video/webm.h"

#include <webm/buffer_reader.h>
#include <webm/webm_parser.h>

#include <stdexcept>
#include <string>

namespace engine {

namespace {

// Hears what the parser finds, and keeps the pieces of the first film and the first sound in the file.
class Collector final : public webm::Callback {
 public:
  explicit Collector(std::size_t fileSize) : fileSize_(fileSize) {}

  WebmFilm film;

  // For what a damaged size promises, the parser would ask for memory.
  webm::Status OnElementBegin(const webm::ElementMetadata& element, webm::Action* action) override {
    // An element of unknown size is let through: its size is a marker larger than any file.
    if (element.size != webm::kUnknownElementSize && element.size > fileSize_)
      return webm::Status(webm::Status::kInvalidElementSize);
    const bool isOfNoUse = element.id == webm::Id::kSeekHead || element.id == webm::Id::kCues ||
                           element.id == webm::Id::kChapters || element.id == webm::Id::kTags;
    *action = isOfNoUse ? webm::Action::kSkip : webm::Action::kRead;
    return done;
  }

  webm::Status OnInfo(const webm::ElementMetadata&, const webm::Info& info) override {
    // The scale is in nanoseconds: 1000000 makes a tick of 0.001 seconds, which is also what holds
    // if the file has no such element.
    secondsPerTick_ = double(info.timecode_scale.value()) * 1e-9;
    return done;
  }

  webm::Status OnTrackEntry(const webm::ElementMetadata&, const webm::TrackEntry& track) override {
    const auto& coding = track.codec_id.value();
    const auto number = track.track_number.value();
    if (!pictureTrack_ && (coding == "V_VP8" || coding == "V_VP9")) {
      pictureTrack_ = number;
      film.coding = coding == "V_VP8" ? WebmFilm::Coding::Vp8 : WebmFilm::Coding::Vp9;
    } else if (!soundTrack_ && coding == "A_OPUS") {
      soundTrack_ = number;
      film.soundDelay = double(track.codec_delay.value()) * 1e-9;
    }
    return done;
  }

  webm::Status OnClusterBegin(const webm::ElementMetadata&, const webm::Cluster& cluster,
                              webm::Action* action) override {
    clusterTime_ = double(cluster.timecode.value());
    *action = webm::Action::kRead;
    return done;
  }
  webm::Status OnSimpleBlockBegin(const webm::ElementMetadata&, const webm::SimpleBlock& block,
                                  webm::Action* action) override {
    return Begin(block, action);
  }
  webm::Status OnBlockBegin(const webm::ElementMetadata&, const webm::Block& block, webm::Action* action) override {
    return Begin(block, action);
  }

  webm::Status OnFrame(const webm::FrameMetadata&, webm::Reader* reader, std::uint64_t* bytesLeft) override {
    if (!track_) return Skip(reader, bytesLeft);
    if (*bytesLeft == 0) return done;
    // Frames that share a block all get its time.
    auto& piece = track_->emplace_back(time_, std::vector<std::uint8_t>(*bytesLeft));
    std::uint64_t read = 0;
    const auto status = reader->Read(piece.bytes.size(), piece.bytes.data(), &read);
    *bytesLeft -= read;
    // The whole file is in memory, so a short read means that it is cut off; as an error it ends
    // the parsing, and ReadWebm throws.
    return status.code == webm::Status::kOkPartial ? webm::Status(webm::Status::kEndOfFile) : status;
  }

 private:
  static constexpr webm::Status done{webm::Status::kOkCompleted};

  // The parser is never asked to skip a block: at one that ends too early it would end the program.
  webm::Status Begin(const webm::Block& block, webm::Action* action) {
    // 0 stands for a track that wasn't found, so a block numbered 0 must not match it. Blocks of
    // other tracks leave track_ null, and OnFrame drops their bytes.
    const auto number = block.track_number;
    track_ = nullptr;
    if (number != 0 && number == soundTrack_) track_ = &film.sound;
    if (number != 0 && number == pictureTrack_) track_ = &film.pictures;
    // A block counts its ticks from its cluster: 5000 and 40 at 0.001 seconds make 5.04.
    time_ = (clusterTime_ + block.timecode) * secondsPerTick_;
    *action = webm::Action::kRead;
    return done;
  }

  const std::size_t fileSize_;
  std::uint64_t pictureTrack_ = 0, soundTrack_ = 0;  // their numbers; 0 if there is none
  double secondsPerTick_ = 1e-3;
  double clusterTime_ = 0;
  // Of the block that is read.
  std::vector<WebmFilm::Piece>* track_ = nullptr;  // none: nobody needs it
  double time_ = 0;
};

}  // namespace

WebmFilm ReadWebm(std::string_view file) {
  Collector collector(file.size());
  webm::BufferReader reader(std::vector<std::uint8_t>(file.begin(), file.end()));
  const auto status = webm::WebmParser().Feed(&collector, &reader);
  if (!status.completed_ok()) throw std::runtime_error("The film is damaged or cut short");
  // A film without sound passes, with an empty list.
  if (collector.film.pictures.empty()) throw std::runtime_error("The file holds no film in VP8 or VP9");
  return std::move(collector.film);
}

}  // namespace engine
