#pragma once

#include "Platform/Image/Image.h"

#include <filesystem>

namespace Image {

// The first page of an image file, as IImageServices::LoadImage describes it.
Vtl::CPtr<IImage> LoadImageFile(const std::filesystem::path& path, int resolution);

}
