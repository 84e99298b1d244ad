/*
 * Keeps the words of a growing line together with their search map, their common rectangle and
 * their marks. Words must enter through Take, which updates all four, so that an index from the
 * map fits the word list. The finished line is a separate object, and the index over the
 * candidates is a snapshot of their rows.
 */
#include "Lines/Extraction/LineCandidate.h"

namespace Velmora::LinesExtraction {

CLineCandidate::CLineCandidate(
    const Corvaine::IPageObjects& page, CSInterval range, bool isInverted, bool isNumeralLine)
    : line(CLineDocumentModelObject::Create(&page))
{
    line->SetInverted(isInverted);
    line->SetNumeralLine(isNumeralLine);
    SetRange(range);
}

Vtl::CPtr<CLineDocumentModelObject> CLineCandidate::CreateLineObject() const
{
    const Vtl::CPtr<CLineDocumentModelObject> result = line->CreateEmptyCopy();
    for (const CWordPtr& word : words)
        result->AddFragment(word);
    result->Calculate(/*skipPositionCheck*/ IsOnTexture);
    result->SetQuality(Quality * result->GetQuality());
    return result;
}

void CLineCandidate::Take(const CWordFragment& word)
{
    Vtl::CheckInternal(!IsTaken(word) && word.IsInverted == line->IsInverted());
    word.Mark |= WM_Taken;
    words.Add(&word);
    wordsMap->AddObject(&word);
    line->SetRect(GetRect() | word.GetRect());
}

void CLineCandidate::RetakeWords()
{
    line->SetRect({});
    wordsMap->DeleteAll();
    // The list is emptied before the loop, because Take appends to it.
    for (const CWordPtr& word : std::exchange(words, {})) {
        if (!IsTaken(*word))
            Take(*word);
    }
}

CCandidatesIndex::CCandidatesIndex(const CLineCandidates& candidates, int reachInHeights)
{
    reaches.Reserve(candidates.Size());
    for (const CLineCandidate& candidate : candidates) {
        const CSRect reach = Inflated(candidate.GetLine().GetRangeRect(), 0, reachInHeights * candidate.GetHeight());
        const CSInterval rows = GetHull(GetRows(reach), GetRows(candidate.GetRect()));
        // All get the same column, so that a search depends on rows alone.
        reaches.emplace_back(CSRect(0, rows.start, 1, rows.end));
    }
    // Only now are the addresses handed out, as the array no longer grows and moves its elements.
    for (const CRectangularArea& reach : reaches)
        map.AddObject(&reach);
}

}
