#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/Extraction/LineCandidate.h"
#include "Lines/LinesExtractor.h"
#include "Platform/Document/ObjectsExtraction.h"

#include <functional>

namespace Velmora::LinesExtraction {

// What the phases of one extraction share. A word is marked as taken exactly while a candidate or a drop cap holds it,
// or once it is split: whatever is not taken in the end is left over.
class CRun {
public:
    // Region, page and options are lent. The marks of the words are the extractor's; they are cleared.
    CRun(const Image::IRegion& region, const Corvaine::IPageObjects& page, const CLinesExtractorOptions& options,
        Vtl::CArray<CWordPtr> words);

    const Image::IRegion& Region;
    const Corvaine::IPageObjects& Page;
    const CPageContent& Content;
    const CLinesExtractorOptions& Options;
    const CSRect Bounds; // of the region
    const int LanguageGroup;
    const bool IsHieroglyphic, HasRichDiacritics, IsSourceText;
    const Vtl::CArray<CWordPtr> Words; // by top

    CIntervals Kernels; // by end
    CLineCandidates Candidates;
    CLineCandidates DroppedCandidates; // they remember their words, which are free
    Vtl::CArray<CWordPtr> WordParts;   // of the words that were split; the questions below don't find them
    Vtl::CArray<Vtl::CPtr<CDropCapDocumentModelObject>> DropCaps;
    CIntervals RejectedStrips;

    // All answers are in the order of Words.
    CRectangularAreasMap<const CWordFragment> GetWordsMap() const { return map; }
    CWords FindWords(const CSRect& rect) const;
    bool HasWords(const CSRect& rect) const { return !map.FindOverlapping(rect).empty(); }
    // The words that are not taken, up to about a line height above and below the candidate, however far aside.
    CWords FindFreeWordsAround(const CLineCandidate& candidate) const;
    // The same without the tall ones, which no single line may have.
    CWords FindWordsOnOffer(const CLineCandidate& candidate) const;

    // The candidates for which the test holds release their words and join the dropped ones. They are tested from the
    // last to the first, and each is dropped before the next one is tested.
    void DropCandidates(const std::function<bool(CLineCandidate&)>& test);
    // The same, and their rows become rejected strips.
    void RejectCandidates(const std::function<bool(CLineCandidate&)>& test);

private:
    CSInterval getSearchRows(const CLineCandidate& candidate) const;

    CRectangularAreasMapBody map;
};

}
