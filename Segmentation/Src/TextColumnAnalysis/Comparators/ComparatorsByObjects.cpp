/*
 * Rates a column by the height its objects and captions take, by what the other reading lacks of
 * them, and by which objects win a conflict. Apart from the plain comparison of qualities, each
 * measure walks over the first column of the pair, gathers a height and turns it into a percentage
 * of the column's height. Where objects or captions are weighed, getWorth makes doubtful ones
 * count for little or nothing.
 */
#include "TextColumnAnalysis/Comparators/ComparatorsByObjects.h"

#include "Conflicts/DocumentObjectsConflictsResolver.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

int CColumnsComparatorByQuality::Compare(const CColumnsPair& pair) const
{
    constexpr int qualityPerVote = 8;
    // Signed: a lead of 64 gives 8 votes, and the same lead of the second column gives -8.
    return static_cast<int>(
        Vtl::RoundDiv(pair.GetFirst().GetQuality().Value() - pair.GetSecond().GetQuality().Value(), qualityPerVote));
}

// -1 for a column without height.
static int getPercentOfHeight(int height, const CTextColumnDocumentModelObject& column)
{
    // A height of 300 in a column of 1200 gives 25. The measures pass on the -1 as their result.
    return Vtl::MulDiv(height, 100, column.GetRect().Height());
}

// How much an object of this quality counts. Doubtful ones don't.
static CQuality getWorth(CQuality quality)
{
    // Starts at 512, so an object at or below that adds no height at all.
    return CalculateAscendingQuality(quality.Value(), 512, CQuality::BestQuality.Value());
}

int CColumnsComparatorByKeptObjects::measure(const CColumnsPair& pair) const
{
    int kept = 0;
    // Heights are added object by object, so two objects side by side both count.
    for (const auto& object : pair.GetFirst().GetObjects()) {
        if (object->GetType() == kind)
            kept += InterpolateByQuality(0, object->GetRect().Height(), getWorth(GetObjectQuality(*object)));
    }
    return getPercentOfHeight(kept, pair.GetFirst());
}

int CColumnsComparatorByKeptCaptions::measure(const CColumnsPair& pair) const
{
    int kept = 0;
    for (const auto* object : CollectObjects<ICaptionedDocumentModelObject>(pair.GetFirst())) {
        // Both captions of an object count, each weighed by its own quality and not by that of the
        // object.
        for (const TCaptionSide side : {CS_Above, CS_Below}) {
            if (object->HasCaption(side)) {
                const CCaption& caption = object->GetCaption(side);
                kept += InterpolateByQuality(0, caption.GetRect().Height(), getWorth(caption.GetQuality()));
            }
        }
    }
    return getPercentOfHeight(kept, pair.GetFirst());
}

// Where an object lies, if it can stand for one of the type.
static std::optional<CSRect> getRectAs(const CDocumentModelObject& object, TDocumentModelObjectType type)
{
    if (type == DMOT_Chart)
        return GetPictureLikeObjectRect(object);
    if (type == DMOT_TableOfContents)
        return object.GetType() == type ? std::optional(object.GetRect()) : std::nullopt;
    // Tables and agglomerates both have a table structure and can therefore stand for each other.
    const CTableStructure* const structure = GetTableStructure(object);
    return structure != nullptr ? std::optional(structure->GetRect()) : std::nullopt;
}

int CColumnsComparatorByLostObjects::measure(const CColumnsPair& pair) const
{
    // Charts and tables may well become smaller.
    const bool forgivesHalf = kind == DMOT_Chart || kind == DMOT_Table;
    int sum = 0;
    for (const auto& [object, others] : pair.GetObjectsOfFirst()) {
        if (object.GetType() != kind)
            continue;
        const CSRect rect = *getRectAs(object, kind);
        int lost = rect.Height();
        // Others that cover the same rows are each subtracted. For a height of 200, two that cover
        // 120 each leave -40, which the clamp below turns into 0.
        for (const auto& other : others) {
            if (const auto otherRect = getRectAs(*other, kind))
                lost -= GetVertOverlap(rect, *otherRect);
        }
        lost = std::max(lost, 0);
        // With half forgiven, a chart of height 200 that loses 100 costs nothing, and one that
        // loses all 200 costs its full height. Other types count from the first lost pixel.
        const CQuality isLost =
            forgivesHalf ? CalculateAscendingQuality(lost, rect.Height() / 2, rect.Height()) : CQuality::BestQuality;
        sum += InterpolateByQuality(0, lost, isLost * getWorth(GetObjectQuality(object)));
    }
    return getPercentOfHeight(sum, pair.GetFirst());
}

int CColumnsComparatorByConflictsResolver::measure(const CColumnsPair& pair) const
{
    const CDocumentObjectsConflictsResolver resolver(
        *params.Column.PageObjects, params.Column.Recognizer, params.LineHeight);
    const auto isConflict = [&](const CDocumentModelObject& a, const CDocumentModelObject& b) {
        // The resolver is asked only about types it has a rule for, and only where the two share
        // rows.
        return CDocumentObjectsConflictsResolver::HasRule(a.GetType(), b.GetType()) &&
               !(GetTableStructure(a) != nullptr && GetTableStructure(b) != nullptr) && // both are tables of a kind
               Intersects(GetRows(a.GetRect()), GetRows(b.GetRect()));
    };
    CIntervals won;
    for (const auto& [object, others] : pair.GetObjectsOfFirst()) {
        if (object.GetType() != kind)
            continue;
        for (const auto& other : others) {
            if (isConflict(object, *other) && resolver.ResolvePair(object, *other))
                won.Add(GetIntersection(GetRows(object.GetRect()), GetRows(other->GetRect())));
        }
    }
    // Rows won against several objects count once: 100 to 200 and 150 to 250 make 150, not 200.
    IntervalsSortAndUniteClose(won, 0);
    return getPercentOfHeight(IntervalsTotalLength(won), pair.GetFirst());
}

}
