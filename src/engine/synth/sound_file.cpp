/*
 * Packs stereo samples into a WAV file of one channel or an Ogg Vorbis file of two, built in
 * memory as a string. The WAV sizes are worked out before its samples are written. For Vorbis,
 * Encoder writes its headers when made; VorbisFile then hands over samples in pieces and drains
 * finished pages after each piece, and once more after announcing the end.
 */
#include "engine/synth/sound_file.h"

#include <vorbis/vorbisenc.h>

#include <cmath>
#include <stdexcept>

namespace {
void Put(std::string& bytes, uint32_t value, int count) {
  for (int i = 0; i < count; i++) bytes += char(value >> (8 * i));
}

// The library keeps a pointer to `info` in `state` and one to `state` in `block`, so an Encoder
// has to stay where it was made.
struct Encoder {
  vorbis_info info;
  vorbis_comment comment;
  vorbis_dsp_state state;
  vorbis_block block;
  ogg_stream_state stream;
  std::string bytes;

  explicit Encoder(const std::string& mark) {
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, SampleRate, 0.3f)) throw std::runtime_error("no sound encoder");
    vorbis_comment_init(&comment);
    vorbis_comment_add(&comment, mark.c_str());
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);
    ogg_packet packets[3];
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    // Flushed so that sound begins on a fresh page, as Ogg Vorbis demands; pageout would wait for
    // a fuller one.
    WritePages(ogg_stream_flush);
  }
  ~Encoder() {
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
  }

  void WritePages(int (*next)(ogg_stream_state*, ogg_page*)) {
    for (ogg_page page; next(&stream, &page);) {
      bytes.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
      bytes.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
    }
  }
  void WriteBlocks() {
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) ogg_stream_packetin(&stream, &packet);
      WritePages(ogg_stream_pageout);
    }
  }
};
}  // namespace

std::string WaveFile(const Stereo& sound, const std::string& mark) {
  // RIFF chunks start at even places, so a mark of odd length gets a space.
  std::string note = mark + std::string(mark.size() % 2, ' '), bytes = "RIFF";
  uint32_t samples = uint32_t(sound.Size()) * 2;
  // A mark of 5 letters and 100 samples give 4 + 24 + 8 + 6 + 8 + 200 = 250, the bytes after this
  // number.
  Put(bytes, uint32_t(4 + 24 + 8 + note.size() + 8 + samples), 4);
  bytes += "WAVEfmt ";
  Put(bytes, 16, 4), Put(bytes, 1, 2), Put(bytes, 1, 2), Put(bytes, SampleRate, 4), Put(bytes, SampleRate * 2, 4);
  Put(bytes, 2, 2), Put(bytes, 16, 2);
  bytes += "note", Put(bytes, uint32_t(note.size()), 4), bytes += note;
  bytes += "data", Put(bytes, samples, 4);
  for (size_t i = 0; i < sound.Size(); i++)
    Put(bytes, uint32_t(int(std::lround((sound.left[i] + sound.right[i]) / 2 * 32767))), 2);
  return bytes;
}

std::string VorbisFile(const Stereo& sound, const std::string& mark) {
  Encoder encoder(mark);
  for (size_t i = 0; i < sound.Size(); i += 4096) {
    size_t count = std::min<size_t>(4096, sound.Size() - i);
    float** buffer = vorbis_analysis_buffer(&encoder.state, int(count));
    std::copy_n(&sound.left[i], count, buffer[0]);
    std::copy_n(&sound.right[i], count, buffer[1]);
    vorbis_analysis_wrote(&encoder.state, int(count));
    encoder.WriteBlocks();
  }
  // Zero samples mean the end: the library releases what it held back and marks the last packet,
  // on which pageout gives out even a part-filled page.
  vorbis_analysis_wrote(&encoder.state, 0);
  encoder.WriteBlocks();
  return std::move(encoder.bytes);
}
