#pragma once

#include "Context/DocumentModelContext.h"

namespace Velmora {

// Looks for signs of content in the context's region, for the features of the group "EmptyPageFeatures". Areas and ink
// are relative to the area of the region.
class CEmptyPageFeaturesCalculator {
public:
    // The context is lent, and its region isn't empty.
    explicit CEmptyPageFeaturesCalculator(const CDocumentModelContext& context);

    // How much its words look like text. Those of which most can be expected stand for all.
    enum TWordScore {
        WS_Promise,      // clean letters, large enough
        WS_Confirmation, // their ink is as sharp on the gray page
        WS_Total         // both
    };
    double GetBestScore(TWordScore score) const;
    double GetWorstPromise() const; // 0 if there are fewer words than can be kept
    // Of so many words, the most promising first; missing ones count as small words without any score.
    double CalculateMeanScore(TWordScore score, int count) const;

    // Numbers of large words, or parts of them; 50 and 40 at most.
    double CountLargeWords() const;
    double CountLargeWordsByInk() const;
    double CountSourceWords() const; // of a document's own text; 10 as soon as one lies wholly in the region

    double GetDrawnInk() const;            // of drawings, frames and pictures, also pale ones
    double GetDrawnAreaLessInk() const;    // the area that they take up, less all ink of the page
    double GetSeparatorsBoxesArea() const; // 1 at most

    static constexpr int MaxWordsCount = 16;

private:
    struct CWord {
        const CWordFragment* Fragment;
        CQuality Promise, Confirmation;

        CQuality Get(TWordScore score) const;
        int GetSize() const { return std::max(Fragment->GetRect().Width(), Fragment->GetRect().Height()); }
    };

    void findWords();
    CQuality calculatePromise(const CWordFragment& word) const;
    CQuality calculateConfirmation(const CWordFragment& word) const;

    double relateToRegion(long long area) const;
    long long getAreaInRegion(const CShapedObject& object) const;
    long long countInkInRegion(const CRasterComponents& components) const;
    int toPixels(int points) const;

    const CDocumentModelContext& context;
    const CPageContent& content;
    const int languageGroup;
    Vtl::CArray<CWord> words; // the most promising first
};

}
