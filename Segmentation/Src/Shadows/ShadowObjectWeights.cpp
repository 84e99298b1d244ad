/*
 * Gives each object of a shadow search context a weight that says how far it counts as part of the
 * page. The entry function builds one weigher, which gathers the visible separators of the page
 * once, then runs it over the context's lists, one weighing method per kind of object. Most
 * methods multiply a quality drawn from the content, such as text, rules or ink, with reductions
 * for place and handwriting. Qualities behave as fractions of 1024, so factors only lower a weight
 * and their order hardly matters.
 */
#include "Shadows/ShadowObjectWeights.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Keeps references to the page's content and to the context, not copies, so both must outlive it.
class CObjectsWeigher {
public:
    CObjectsWeigher(const CPagePtr& page, const CShadowContextObjects& objects);

    CQuality WeighTextKernelItem(const CRectangularArea* item) const;
    CQuality WeighBox(const CSeparatorsBox& box) const;
    CQuality WeighConglomerate(const CSeparatorsConglomerate& conglomerate) const;
    CQuality WeighTable(const CShadowTableHypothesis& table) const;
    CQuality WeighChart(const Vtl::CPtr<const CChart>& chart) const;
    CQuality WeighPicture(const CPictureLikeObject& picture) const;
    CQuality WeighTextBlock(const CAdditionalTextBlock* block) const;
    CQuality WeighVerticalLine(const CLineFragment* line) const;

private:
    bool isBeyondBorder(const CSRect& rect) const;
    CQuality lowerByPlace(const CSRect& rect, CQuality weight = CQuality::BestQuality) const;
    CQuality lowerByHandwriting(const CSRect& rect, CQuality weight) const;

    CQuality weighTextIn(const CSRect& rect) const;

    CQuality weighLine(const CLineFragment& line) const;
    CQuality weighTexture(const CSRect& rect) const;
    CQuality weighShape(const CLineFragment& line) const;
    CQuality weighInk(const CLineFragment& line) const;

    const CPageContent& content;
    const CShadowContextObjects& objects;
    const bool isHieroglyphic;
    std::unordered_set<const CRectangularArea*> separators; // all of the page
};

CObjectsWeigher::CObjectsWeigher(const CPagePtr& page, const CShadowContextObjects& objects)
    : content(*page->GetContent()),
      objects(objects),
      isHieroglyphic(Glossaro::IsHieroglyphicLanguageGroup(page->GetLanguageInfo()->GetLanguageGroup()))
{
    // Both directions are gathered, since a text kernel item is later looked up by address alone,
    // whatever its direction.
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, content.GetPageRect(), isVertical, SK_Visible))
            separators.insert(&separator.GetSeparator());
    }
}

CQuality CObjectsWeigher::WeighTextKernelItem(const CRectangularArea* item) const
{
    // A separator among the items of the text kernel counts a quarter, 256 of 1024, because it is
    // no text itself.
    CQuality weight = separators.contains(item) ? CQuality(256) : CQuality::BestQuality;
    // Only the border is checked here, not the neighbouring page's columns as in lowerByPlace.
    if (isBeyondBorder(item->GetRect()))
        weight = weight * CQuality(918);
    return lowerByHandwriting(item->GetRect(), weight);
}

CQuality CObjectsWeigher::WeighBox(const CSeparatorsBox& box) const
{
    return lowerByHandwriting(box.Rect, lowerByPlace(box.Rect) * weighTextIn(box.Rect));
}

CQuality CObjectsWeigher::WeighConglomerate(const CSeparatorsConglomerate& conglomerate) const
{
    return lowerByPlace(conglomerate.GetRect()) * weighTextIn(conglomerate.GetRect());
}

// A frame with hardly any text is no table.
CQuality CObjectsWeigher::WeighTable(const CShadowTableHypothesis& table) const
{
    const CQuality weight = lowerByPlace(table.Rect) * weighTextIn(table.Rect) *
                            CalculateTableContentsQuality(table.Rect, content) *
                            CalculateTableRulesQuality(table.Rect, content, objects.TextHeight);
    // A single worst factor makes the whole product worst. That outcome is reported as undefined,
    // which keeps "no table" apart from a table of low weight.
    return weight == CQuality::WorstQuality ? CQuality::UndefinedQuality : weight;
}

CQuality CObjectsWeigher::WeighChart(const Vtl::CPtr<const CChart>& chart) const
{
    return lowerByPlace(chart->GetRect()) * chart->GetQuality();
}

// What lies behind all of the text is the ground of the page.
CQuality CObjectsWeigher::WeighPicture(const CPictureLikeObject& picture) const
{
    static const Vtl::rational marginInTextHeights(2.543045462426279, 1e-6);
    // With text 20 pixels high the margin is 20 * 2.543, about 51 pixels.
    const int margin = RoundRational(objects.TextHeight * marginInTextHeights);
    CQuality weight = lowerByPlace(picture.Rect);
    // The margin lets a picture count as ground even if the text sticks out of it a little. It
    // then keeps 182 of 1024, less than a fifth.
    if (Contains(Inflated(picture.Rect, margin, margin), objects.TextKernel.Rect))
        weight = weight * CQuality(182);
    return weight * picture.Quality;
}

CQuality CObjectsWeigher::WeighTextBlock(const CAdditionalTextBlock* block) const
{
    const CSRect& rect = block->GetRect();
    Vtl::CArray<CQualityPerPiece> lines;
    // Each line counts by its longer side, so a long line outweighs a short one whether it is
    // horizontal or vertical.
    for (const auto& line : block->GetLines())
        lines.Add({weighLine(*line), std::max(line->GetRect().Width(), line->GetRect().Height())});
    const CQuality textQuality = CQuality::CombineQualities(lines);

    // The distance to the nearest edge of the page. Absolute values are taken, so a block that
    // reaches past an edge is measured as well.
    int distance = INT_MAX;
    for (const TSide side : AllSides) {
        distance = std::min(
            distance, std::abs(GetSideCoordinate(content.GetPageRect(), side) - GetSideCoordinate(rect, side)));
    }
    const CQuality distanceQuality = CalculateAscendingQuality(distance, 0, objects.TextHeight);
    // At the very edge the distance adds nothing and the text quality is applied twice: one half
    // becomes a quarter. From one text height inwards it is applied just once, so doubtful text
    // suffers most near the edge.
    return lowerByHandwriting(rect, lowerByPlace(rect, (distanceQuality | textQuality) * textQuality));
}

CQuality CObjectsWeigher::WeighVerticalLine(const CLineFragment* line) const
{
    return lowerByHandwriting(line->GetRect(), lowerByPlace(line->GetRect()) * weighLine(*line));
}

// Whether the middle lies outside a line where the sheet may end.
bool CObjectsWeigher::isBeyondBorder(const CSRect& rect) const
{
    // Sides without a hypothesis are passed over. Being beyond two borders counts no more than
    // being beyond one.
    return std::ranges::any_of(AllSides, [&](TSide side) {
        const auto& border = objects.BorderHypotheses[side];
        if (!border)
            return false;
        // The comparison is strict: with a left border at 50, the columns 20 to 60 have their
        // middle at 40 and lie beyond it, while 20 to 80 with the middle at 50 do not.
        const int centre = GetCenter(GetExtentAcross(rect, border->IsVertical));
        return IsStartSide(side) ? centre < border->Position : centre > border->Position;
    });
}

CQuality CObjectsWeigher::lowerByPlace(const CSRect& rect, CQuality weight) const
{
    if (isBeyondBorder(rect))
        weight = weight * CQuality(918);
    // Only columns are compared, so an object above or below the other page's text is lowered too.
    // Together with the border's factor, 918 * 454 / 1024 leaves about 407.
    const bool isBesideAnotherPage = Intersects(GetColumns(rect), GetColumns(objects.AnotherPageTextKernel.Rect));
    return isBesideAnotherPage ? weight * CQuality(454) : weight;
}

// Applied to kernel items, boxes, text blocks and vertical lines, but not to tables,
// conglomerates, charts or pictures. The factors add up: two handwritten texts across one
// rectangle leave a sixteenth.
CQuality CObjectsWeigher::lowerByHandwriting(const CSRect& rect, CQuality weight) const
{
    for (const CHandwrittenText& text : objects.HandwrittenTexts) {
        if (Intersects(text.GetRect(), rect))
            weight = weight * CQuality(256);
    }
    return weight;
}

CQuality CObjectsWeigher::weighTextIn(const CSRect& rect) const
{
    return CalculateAscendingQuality(CalculateTextLinesWeightInRect(rect, objects.CollectLinesInRect(rect)), 5, 20);
}

CQuality CObjectsWeigher::weighLine(const CLineFragment& line) const
{
    // A product, so one factor at its worst voids the line however good the others are.
    return weighTexture(line.GetRect()) * weighShape(line) * line.GetTextQuality() * weighInk(line);
}

CQuality CObjectsWeigher::weighTexture(const CSRect& rect) const
{
    // The constant is a floor: a line wholly on texture still keeps 716 of 1024, and one without
    // texture loses nothing.
    return CQuality(716) | !QualityOfRatio(GetTextureArea(content, rect), GetArea(rect));
}

// Across the text, lines are thin. A character of Chinese may be a line.
CQuality CObjectsWeigher::weighShape(const CLineFragment& line) const
{
    if (isHieroglyphic)
        return CQuality::BestQuality;
    const int length = GetExtentAlong(line.GetRect(), line.IsVertical).Length();
    const int thickness = GetExtentAcross(line.GetRect(), line.IsVertical).Length();
    return CalculateAscendingQuality(Vtl::rational(length, thickness), Vtl::rational(1, 20), Vtl::rational(1, 7));
}

CQuality CObjectsWeigher::weighInk(const CLineFragment& line) const
{
    // Good text skips the counting of pixels.
    if (line.GetTextQuality() > CQuality(921))
        return CQuality::BestQuality;
    // Compares the ink of the line's words with the black that the page has in the same place. For
    // 1000 pixels of words, 200 on the page give nothing and 500 give full quality.
    const int ownInk = CalculateLineWordsPixelCount(line);
    return CalculateAscendingQuality(CountPageBlackPixelsInRect(line.GetRect(), content),
        RoundRational(Vtl::rational(ownInk, 5)), RoundRational(Vtl::rational(ownInk, 2)));
}

}

CShadowObjectWeights WeighShadowContextObjects(const CPagePtr& page, const CShadowContextObjects& objects)
{
    const CObjectsWeigher weigher(page, objects);
    // Keeps the order of the list, so the weight at an index belongs to the object at the same
    // index.
    const auto weigh = [&weigher](const auto& things, auto weighThing) {
        CShadowObjectWeights::CWeights weights;
        weights.Reserve(things.Size());
        for (const auto& thing : things)
            weights.Add((weigher.*weighThing)(thing));
        return weights;
    };
    // Designated initializers must follow the order in which the members are declared.
    return {
        .TextKernelItems = weigh(objects.TextKernel.Items, &CObjectsWeigher::WeighTextKernelItem),
        .SeparatorsBoxes = weigh(objects.SeparatorsBoxes, &CObjectsWeigher::WeighBox),
        .SeparatorsConglomerates = weigh(objects.SeparatorsConglomerates, &CObjectsWeigher::WeighConglomerate),
        .TableHypotheses = weigh(objects.TableHypotheses, &CObjectsWeigher::WeighTable),
        .Charts = weigh(objects.Charts, &CObjectsWeigher::WeighChart),
        .PictureLikeObjects = weigh(objects.PictureLikeObjects, &CObjectsWeigher::WeighPicture),
        .TextBlocks = weigh(objects.TextBlocks, &CObjectsWeigher::WeighTextBlock),
        .VerticalTextLines = weigh(objects.VerticalTextLines, &CObjectsWeigher::WeighVerticalLine),
    };
}

}
