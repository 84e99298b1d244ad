#include "Platform/Image/ImageServices.h"

#include "Platform/Image/Src/ImageFile.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"
#include "Platform/Image/Src/RegionColors.h"
#include "Platform/Vantle/Registry.h"

namespace Image {

namespace {

class CRunLengthData : public IRunLengthData {
public:
    explicit CRunLengthData(const Vtl::CPtr<IImage>& image)
        : rowCount(image->GetHeight()), rows(CopyRows(image, 0, rowCount))
    {
    }
    int GetRowCount() const override { return rowCount; }
    const CSInterval* GetRows() const override { return rows.data(); }

private:
    const int rowCount;
    const std::vector<CSInterval> rows;
};

class CImageServices : public IImageServices {
public:
    Vtl::CPtr<IImage> CreateBWImage(int width, int height, int resolution) override
    {
        return CreateImage(IT_BlackWhite, {width, height, resolution, resolution});
    }
    Vtl::CPtr<IImage> CreateGrayImage(int width, int height, int resolution, int) override
    {
        return CreateImage(IT_Gray, {width, height, resolution, resolution});
    }
    Vtl::CPtr<IImage> CreateColorImage(int width, int height, int resolution, int) override
    {
        return CreateImage(IT_Color, {width, height, resolution, resolution});
    }
    Vtl::CPtr<IImage> LoadImage(const std::filesystem::path& path, int resolution) override
    {
        return LoadImageFile(path, resolution);
    }

    Vtl::CPtr<IRunLengthData> GetRunLengthData(const Vtl::CPtr<IImage>& image) override
    {
        return new CRunLengthData(image);
    }
    Vtl::CPtr<IRegion> CreateInkRegion(const Vtl::CPtr<IImage>& image) override
    {
        return Image::CreateInkRegion(image);
    }

    CImagePaintColor GetRegionStatistics(const Vtl::CPtr<IImage>& image, const IRegion& region) override
    {
        return FindPrevailingColor(image, region);
    }
    void GetRegionColors(const Vtl::CPtr<IImage>& colorImage, const Vtl::CPtr<IImage>& pageImage,
        const Vtl::CArray<Vtl::CPtr<IRegion>>& regions, Vtl::CArray<CImagePaintColor>& colors) override
    {
        Vtl::CheckInternal(pageImage != nullptr);
        colors.clear();
        for (const auto& region : regions)
            colors.push_back(FindPrevailingColor(colorImage ? colorImage : pageImage, *region));
    }
};

const Vtl::CClassRegistrar<CImageServices> registrar(u"Image.ImageServices");

}

}
