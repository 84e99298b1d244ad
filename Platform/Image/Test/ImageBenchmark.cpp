#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/SamplePage.h"

#include <benchmark/benchmark.h>

// What is done to whole page images, over their resolution.

namespace {

using namespace Image;
using Vtl::CPtr;

struct CPage {
    explicit CPage(int resolution)
    {
        Test::CCanvas canvas = Test::DrawSamplePage(resolution);
        ink = canvas.GetImage(IT_BlackWhite);
        canvas.AddNoise(5);
        gray = canvas.GetImage(IT_Gray);
        color = services->CreateColorImage(gray->GetWidth(), gray->GetHeight(), resolution, 1);
        const auto reader = Vtl::CheckedCast<IGrayImageReader>(gray->GetReader());
        const auto writer = Vtl::CheckedCast<IRGBImageWriter>(color->GetWriter());
        for (int y = 0; y < gray->GetHeight(); ++y)
            for (int x = 0; x < gray->GetWidth(); ++x)
                std::fill_n(writer->GetWritableRow(y) + 3 * x, 3, 255 - reader->GetRow(y)[x]);
        inkPix = CreatePix(ink);
        whole->SetRect({0, 0, gray->GetWidth(), gray->GetHeight()});
        deskew = Vtl::CreateObject<ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator")
                     ->CreateDeskew(1, {gray->GetWidth(), gray->GetHeight()});
    }

    const CPtr<IImageServices> services = Vtl::CreateObject<IImageServices>(u"Image.ImageServices");
    const CPtr<IImageTransformationServices> transformations =
        Vtl::CreateObject<IImageTransformationServices>(u"Image.ImageTransformationServices");
    const CPtr<IRegion> whole = Vtl::CreateObject<IRegion>(u"Image.Region");
    CPtr<IImage> ink, gray, color;
    CPix inkPix;
    CPtr<ICoordinatesConverter> deskew;
};

CPtr<IImage> transform(const char16_t* name, const CPtr<IImage>& image, const CPtr<Vtl::IObject>& params = nullptr)
{
    CPtr<IImage> result;
    Vtl::CreateObject<IImageTransformer>(name)->Transform(result, image, params, nullptr);
    return result;
}

CPtr<IImage> halve(const CPtr<IImage>& image)
{
    const auto params = Vtl::CreateObject<IStretchParams>(u"Image.StretchParams");
    params->Factor = Vtl::rational(1, 2);
    return transform(u"Image.StretchTransformer", image, params);
}

const struct {
    const char* name;
    void (*run)(const CPage&);
} operations[] = {
    {"Ink/FromPix", [](const CPage& p) { CreateImage(CPix(pixClone(p.inkPix.get())), 300, 300); }},
    {"Ink/ToPix", [](const CPage& p) { CreatePix(p.ink); }},
    {"Gray/ToPix", [](const CPage& p) { CreatePix(p.gray); }},
    {"Color/ToGray", [](const CPage& p) { transform(u"Image.ColorityConversionToGrayTransformer", p.color); }},
    {"Gray/ToBlackWhite", [](const CPage& p) { p.transformations->ConvertToBlackWhite(p.gray); }},
    {"Gray/SeparateInk", [](const CPage& p) { p.transformations->SeparateInk(p.gray); }},
    {"Ink/ToRegion", [](const CPage& p) { p.services->CreateInkRegion(p.ink); }},
    {"Ink/Contour", [](const CPage& p) { p.transformations->CreateContourImage(p.ink); }},
    {"Ink/Transpose", [](const CPage& p) { transform(u"Image.BWImageTransposingTransformer", p.ink); }},
    {"Ink/Halve", [](const CPage& p) { halve(p.ink); }},
    {"Gray/Halve", [](const CPage& p) { halve(p.gray); }},
    {"Color/Halve", [](const CPage& p) { halve(p.color); }},
    {"Ink/Deskew", [](const CPage& p) { p.transformations->Convert(p.ink, *p.deskew); }},
    {"Gray/Deskew", [](const CPage& p) { p.transformations->Convert(p.gray, *p.deskew); }},
    {"Gray/PrevailingColor", [](const CPage& p) { p.services->GetRegionStatistics(p.gray, *p.whole); }},
    {"Color/PrevailingColor", [](const CPage& p) { p.services->GetRegionStatistics(p.color, *p.whole); }},
};

const bool isRegistered = [] {
    for (const auto& operation : operations)
        benchmark::RegisterBenchmark(operation.name,
            [&operation](benchmark::State& state) {
                const CPage page(static_cast<int>(state.range(0)));
                for (auto _ : state)
                    operation.run(page);
            })
            ->Unit(benchmark::kMillisecond)
            ->Arg(150)
            ->Arg(300);
    return true;
}();

}
