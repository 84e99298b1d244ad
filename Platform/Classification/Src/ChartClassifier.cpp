#include "Platform/Classification/Src/ImageModels.h"

namespace Velmora {

namespace {

// The pixels of a gray image that are at least so dark.
struct CDarkPixels {
    CDarkPixels(Image::IImage& image, int minDarkness)
    {
        const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(image.GetReader());
        for (int y = 0; y < image.GetHeight(); ++y) {
            const unsigned char* const row = reader->GetRow(y);
            for (int x = 0; x < image.GetWidth(); ++x) {
                if (row[x] >= minDarkness) {
                    ++Count;
                    Rect = Rect | Vtl::CRect{x, y, x + 1, y + 1};
                }
            }
        }
    }

    int Count = 0;
    Vtl::CRect Rect; // around all of them
};

// A chart has ink all over its area, and not much of it is text.
class CChartClassifier final : public CImageClassifier {
public:
    CClassificationTarget GetTargetAssociatedWith(const Vtl::CUnicodeString& name) const override
    {
        Vtl::CheckInternal(chart.IsAssociatedWith(name));
        return chart;
    }
    void EstimateProbability(const Vtl::CArray<CSample>& samples, const CClassificationTarget& target,
        Vtl::CArray<CQuality>& result) const override
    {
        Vtl::CheckInternal(target == chart);
        result.clear();
        for (const CSample& sample : samples)
            result.Add(estimate(sample));
    }

private:
    static CQuality estimate(const CSample& sample)
    {
        Vtl::CheckInternal(sample.Size() == 2);
        // Contours of a large chart leave only a trace once the picture is so small.
        constexpr int minInkDarkness = 16, minTextDarkness = 128;
        const CDarkPixels ink(*sample[0], minInkDarkness), text(*sample[1], minTextDarkness);
        const Vtl::CRect rect = ink.Rect | text.Rect;
        const double area = rect.Width() * rect.Height();
        if (area == 0 || ink.Count < 0.02 * area)
            return CQuality::WorstQuality;
        return CQuality(static_cast<int>(1024 * std::max(0., 1 - 2 * text.Count / area)));
    }

    const CClassificationTarget chart{u"Positive"};
};

}

Vtl::CPtr<const IModel> CreateChartClassifier()
{
    return new CChartClassifier;
}

}
