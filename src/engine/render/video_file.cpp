/*
 * Plays the Theora pictures of an Ogg file that is held in memory. Stream gives all the bytes to
 * the Ogg reader, which cuts them into pages and those into packets; the decoder turns a packet
 * into three planes, and toImage() turns these into an image. begin() has to succeed before
 * anything else is used, since it makes the decoder. next() and skip() share one position, which
 * rewind() sets back to the first picture.
 */
#include "engine/render/video_file.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>

namespace engine {

struct VideoFile::Stream {
  std::string bytes;
  ogg_sync_state sync{};
  ogg_stream_state packets{};
  th_info info{};
  th_comment comment{};
  th_dec_ctx* decoder = nullptr;
  int64_t pictures = 0;  // in the whole file
  bool isFound = false;  // the stream with the pictures

  explicit Stream(std::string b) : bytes(std::move(b)) {
    th_info_init(&info);
    th_comment_init(&comment);
    feed();
  }
  ~Stream() {
    th_decode_free(decoder);
    th_comment_clear(&comment);
    th_info_clear(&info);
    // packets is only initialised while isFound holds, as nextPacket() clears the streams that it
    // rejects.
    if (isFound) ogg_stream_clear(&packets);
    ogg_sync_clear(&sync);
  }

  void feed() {
    // Drops whatever was left unread, so that the bytes can be given again from the start.
    ogg_sync_reset(&sync);
    char* const buffer = ogg_sync_buffer(&sync, static_cast<long>(bytes.size()));
    std::memcpy(buffer, bytes.data(), bytes.size());
    ogg_sync_wrote(&sync, static_cast<long>(bytes.size()));
  }

  // Other streams, such as sound, are passed over.
  bool nextPacket(ogg_packet& packet) {
    // Takes packets from the chosen stream while it has complete ones, and otherwise fetches
    // another page. False means that the file has no more pages.
    while (!isFound || ogg_stream_packetout(&packets, &packet) != 1) {
      ogg_page page;
      const int found = ogg_sync_pageout(&sync, &page);
      if (found == 0) return false;
      if (found < 0) continue;  // a damaged place
      if (ogg_page_bos(&page) && !isFound) {
        ogg_stream_init(&packets, ogg_page_serialno(&page));
        ogg_stream_pagein(&packets, &page);
        // Each stream opens with a page of its own kind. The first packet must hold one byte and
        // then "theora", which is 7 bytes, so the length test keeps the comparison within the
        // packet. Peeking leaves the packet there for the loop's condition to take.
        isFound = ogg_stream_packetpeek(&packets, &packet) == 1 && packet.bytes > 7 &&
                  std::memcmp(packet.packet + 1, "theora", 6) == 0;
        if (!isFound) ogg_stream_clear(&packets);
      } else if (isFound) {
        ogg_stream_pagein(&packets, &page);  // takes only its own
      }
    }
    return true;
  }

  // Reads the head and counts the pictures, and leaves the stream at the first of them.
  bool begin() {
    th_setup_info* setup = nullptr;
    ogg_packet packet;
    // th_decode_headerin gives a positive number for a packet of the head, 0 at the first picture
    // and a negative one on failure. So only 0 means that the head is complete.
    int left = 1;
    while (left > 0 && nextPacket(packet)) left = th_decode_headerin(&info, &comment, &setup, &packet);
    constexpr uint32_t kLargest = 4096;
    // frameLength() divides by the numerator, and toImage() needs 4 bytes per pixel, so the sizes
    // are bounded: 4096 by 4096 comes to 64 MiB.
    const bool isSound = left == 0 && info.fps_numerator > 0 && info.fps_denominator > 0 &&
                         info.pic_width > 0 && info.pic_width <= kLargest && info.pic_height > 0 &&
                         info.pic_height <= kLargest;
    if (isSound) decoder = th_decode_alloc(&info, setup);
    // Needed only to make the decoder; freed whether or not that worked.
    th_setup_free(setup);
    if (!decoder) return false;
    for (pictures = 1; nextPacket(packet);) ++pictures;  // the packet that ended the head is the first
    // Counting has used up the whole stream.
    rewind();
    return true;
  }

  void rewind() {
    feed();
    // Drops half-read packets but keeps the stream's number, so isFound stays true and its pages
    // are recognised again.
    ogg_stream_reset(&packets);
    constexpr int kHeadPackets = 3;
    ogg_packet packet;
    // Theora's head is three packets, which the decoder has taken already and which are no
    // pictures.
    for (int i = 0; i < kHeadPackets; ++i) nextPacket(packet);
  }

  bool decode() {
    ogg_packet packet;
    // A packet that repeats the last picture gives a positive result and counts as decoded.
    return nextPacket(packet) && th_decode_packetin(decoder, &packet, nullptr) >= 0;
  }
};

namespace {

// Values come in multiplied by 256; sums outside 0 to 255 are cut off.
uint8_t toByte(int32_t value) { return static_cast<uint8_t>(std::clamp(value >> 8, 0, 255)); }

// Brightness and two colour differences, which may be coarser, become red, green and blue.
Image toImage(const th_ycbcr_buffer& planes, const th_info& info) {
  Image image{static_cast<int32_t>(info.pic_width), static_cast<int32_t>(info.pic_height), {}};
  image.rgba.resize(size_t{4} * info.pic_width * info.pic_height);
  // 1 where the colour planes are smaller than the brightness, else 0. With 1, the pixels 4 and 5
  // both read colour 2.
  const int shiftX = planes[1].width < planes[0].width, shiftY = planes[1].height < planes[0].height;
  uint8_t* out = image.rgba.data();
  for (uint32_t row = 0; row < info.pic_height; ++row) {
    // The visible picture lies within a larger coded one, at (pic_x, pic_y).
    const auto y = static_cast<ptrdiff_t>(row + info.pic_y);
    const uint8_t* const light = planes[0].data + y * planes[0].stride;
    const uint8_t* const blue = planes[1].data + (y >> shiftY) * planes[1].stride;
    const uint8_t* const red = planes[2].data + (y >> shiftY) * planes[2].stride;
    for (uint32_t x = info.pic_x; x < info.pic_x + info.pic_width; ++x) {
      // Brightness runs from 16 to 235: 235 gives 298 * 219 + 128 = 65390, which toByte() makes
      // 255, and 16 gives 0. The 128 rounds to the nearest.
      const int32_t l = 298 * (light[x] - 16) + 128;
      const int32_t b = blue[x >> shiftX] - 128, r = red[x >> shiftX] - 128;
      *out++ = toByte(l + 409 * r);
      *out++ = toByte(l - 100 * b - 208 * r);
      *out++ = toByte(l + 516 * b);
      *out++ = 255;
    }
  }
  return image;
}

}  // namespace

VideoFile::VideoFile(std::unique_ptr<Stream> stream) : stream_(std::move(stream)) {}
VideoFile::~VideoFile() = default;

std::unique_ptr<VideoFile> VideoFile::open(std::string bytes) {
  if (bytes.empty()) return nullptr;
  auto stream = std::make_unique<Stream>(std::move(bytes));
  if (!stream->begin()) return nullptr;
  return std::unique_ptr<VideoFile>(new VideoFile(std::move(stream)));
}

ImageSize VideoFile::size() const {
  return {static_cast<int32_t>(stream_->info.pic_width), static_cast<int32_t>(stream_->info.pic_height)};
}
float VideoFile::frameLength() const {
  // Rates are fractions: 30000 / 1001 pictures a second give about 0.0334 seconds.
  return static_cast<float>(stream_->info.fps_denominator) / static_cast<float>(stream_->info.fps_numerator);
}
float VideoFile::length() const { return frameLength() * static_cast<float>(stream_->pictures); }

void VideoFile::rewind() { stream_->rewind(); }
// The picture is still decoded, as later ones build on it; only the conversion to an image is
// saved.
bool VideoFile::skip() { return stream_->decode(); }

std::optional<Image> VideoFile::next() {
  th_ycbcr_buffer planes;
  if (!stream_->decode() || th_decode_ycbcr_out(stream_->decoder, planes) != 0) return std::nullopt;
  return toImage(planes, stream_->info);
}

}  // namespace engine
