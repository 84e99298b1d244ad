#include "Platform/Image/Src/Jpeg.h"

#include "Platform/Image/Src/Exif.h"

#include <csetjmp>
#include <cstdio> // before jpeglib.h, which needs it
#include <cstring>
#include <jerror.h>
#include <jpeglib.h>
#include <string_view>

namespace Image {

namespace {

// The decoder leaves by a jump when it finds damage: no object that has to be destroyed may be made on its way.
struct CDecoder {
    jpeg_decompress_struct Info;
    jpeg_error_mgr Errors;
    jpeg_progress_mgr Progress;
    std::jmp_buf Exit;
};

[[noreturn]] void stop(j_common_ptr info)
{
    std::longjmp(static_cast<CDecoder*>(info->client_data)->Exit, 1);
}

// Warnings have a level below 0. These say nothing about the pixels; after any other, some of them are lost.
void hear(j_common_ptr info, int level)
{
    const int code = info->err->msg_code;
    const bool isHarmless = code == JWRN_EXTRANEOUS_DATA || code == JWRN_ADOBE_XFORM || code == JWRN_JFIF_MAJOR;
    if (level < 0 && !isHarmless)
        stop(info);
}

// A file may bring its pixels in several scans, each finer than the last: ten or so. But a hundred bytes are enough for
// a scan that runs over all of a large image, and a small file with thousands of them would keep the decoder busy for
// minutes.
void limitScans(j_common_ptr info)
{
    constexpr int maxScans = 100;
    if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > maxScans)
        stop(info);
}

// Hands over the decoder when it has read the header. False: damaged.
bool decode(const std::vector<unsigned char>& file, const auto& work)
{
    CDecoder decoder{};
    decoder.Info.err = jpeg_std_error(&decoder.Errors);
    decoder.Errors.error_exit = stop;
    decoder.Errors.emit_message = hear;
    decoder.Progress.progress_monitor = limitScans;
    decoder.Info.client_data = &decoder;
    if (setjmp(decoder.Exit) != 0) {
        jpeg_destroy_decompress(&decoder.Info);
        return false;
    }
    jpeg_create_decompress(&decoder.Info);
    decoder.Info.progress = &decoder.Progress;
    jpeg_mem_src(&decoder.Info, file.data(), file.size());
    jpeg_save_markers(&decoder.Info, JPEG_APP0 + 1, 0xFFFF);
    jpeg_read_header(&decoder.Info, true);
    work(decoder.Info);
    jpeg_destroy_decompress(&decoder.Info);
    return true;
}

// From cyan, magenta, yellow and black, as ink or as what it leaves of the light, to red, green and blue.
void convertInks(unsigned char* pixels, int width, bool isLight)
{
    for (unsigned char* pixel = pixels; pixel != pixels + 4 * width; pixel += 4) {
        const auto light = [&](int i) { return isLight ? pixel[i] : 255 - pixel[i]; };
        const int black = light(3);
        for (int i = 0; i < 3; ++i)
            pixel[i] = static_cast<unsigned char>(light(i) * black / 255);
    }
}

int takeOrientation(const jpeg_decompress_struct& info)
{
    constexpr std::string_view name("Exif\0\0", 6);
    for (auto marker = info.marker_list; marker; marker = marker->next)
        if (marker->data_length >= name.size() && std::memcmp(marker->data, name.data(), name.size()) == 0)
            return TakeOrientation({marker->data + name.size(), marker->data_length - name.size()});
    return 1;
}

void readPixels(jpeg_decompress_struct& info, CPix& pix)
{
    const bool isGray = info.out_color_space == JCS_GRAYSCALE, hasInks = info.out_color_space == JCS_CMYK;
    if (!isGray && !hasInks)
        info.out_color_space = JCS_EXT_RGBX;
    jpeg_start_decompress(&info);

    const int width = static_cast<int>(info.output_width);
    pix.reset(pixCreate(width, static_cast<int>(info.output_height), isGray ? 8 : 32));
    if (!pix)
        return;
    while (info.output_scanline < info.output_height) {
        JSAMPROW row = reinterpret_cast<JSAMPROW>(
            pixGetData(pix.get()) + static_cast<std::size_t>(info.output_scanline) * pixGetWpl(pix.get()));
        jpeg_read_scanlines(&info, &row, 1);
        if (hasInks)
            convertInks(row, width, info.saw_Adobe_marker);
    }
    jpeg_finish_decompress(&info);
    pixEndianByteSwap(pix.get()); // the left pixel has to be in the highest bits of a word

    const double unit = info.density_unit == 1 ? 1 : info.density_unit == 2 ? 2.54 : 0; // inches, centimetres, unknown
    pixSetResolution(
        pix.get(), static_cast<int>(info.X_density * unit + 0.5), static_cast<int>(info.Y_density * unit + 0.5));
}

}

std::optional<CImageHeader> ReadJpegHeader(const std::vector<unsigned char>& file)
{
    CImageHeader header;
    const bool isGood = decode(file, [&](const jpeg_decompress_struct& info) {
        header = {info.image_width, info.image_height, info.num_components > 1 ? 32 : 8};
    });
    return isGood ? std::optional(header) : std::nullopt;
}

CPix ReadJpeg(const std::vector<unsigned char>& file)
{
    CPix pix;
    int orientation = 1;
    const bool isGood = decode(file, [&](jpeg_decompress_struct& info) {
        orientation = takeOrientation(info);
        readPixels(info, pix);
    });
    return isGood ? TurnUpright(std::move(pix), orientation) : nullptr;
}

}
