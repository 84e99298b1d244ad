#pragma once

#include "Text/Lists/LineNumbersColumnQualityCalculator.h"

namespace Velmora {

// The column of line numbers that legal texts and drafts print beside their lines. It never changes.
class CNumberingColumnDocumentModelObject : public CDocumentModelObject {
public:
    using CRecognitionResult = CLineNumbersColumnQualityCalculator::CResult;

    // The region is shared, its bounds become the rectangle. The lines are horizontal, at least two, in any order.
    static Vtl::CPtr<CNumberingColumnDocumentModelObject> Create(Vtl::CPtr<const Image::IRegion> region,
        CLineObjects lines, const CRecognitionResult& recognitionResult, CQuality quality, const CPagePtr& source);

    const Image::IRegion& GetRegion() const { return *region; }
    const CLineObjects& GetLines() const { return lines; } // by GetBottom
    const CRecognitionResult& GetRecognitionResult() const { return recognitionResult; }
    CQuality GetQuality() const { return quality; }
    // Pixels between the rectangles of successive lines; those that overlap have none.
    int GetMedianLineGap() const;

private:
    CNumberingColumnDocumentModelObject(Vtl::CPtr<const Image::IRegion> region, CLineObjects lines,
        const CRecognitionResult& recognitionResult, CQuality quality, const CPagePtr& source);

    const Vtl::CPtr<const Image::IRegion> region;
    const CLineObjects lines;
    const CRecognitionResult recognitionResult;
    const CQuality quality;
};

}
