/*
 * Turns the hypotheses that GrowPictures finds in a region into finished picture objects. Each
 * becomes a draft of rectangles, which is dropped if text covers too much of it, then snapped to a
 * frame, united, filled and tested once more in its new shape. What remains is clipped to the
 * region and may take in lines of text as labels. Scene, obstacles and text coverage are set up
 * once and shared by all drafts.
 */
#include "Pictures/Builder/PictureBuilder.h"

#include "Lines/LineFragmentsSplitter.h"
#include "Pictures/Builder/PictureFrames.h"
#include "Pictures/Builder/PictureGrowth.h"
#include "Pictures/PictureTextFetcher.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// A picture that has grown and gets its final shape.
struct CDraft {
    // They may overlap until the draft is shaped; after that they are the rectangles of one
    // region.
    Vtl::CArray<CSRect> Rects;
    CXPictures XPictures;
};
using CDrafts = Vtl::CArray<CDraft>;

// Finds out whether what was taken for a picture is text.
class CTextCoverage {
public:
    CTextCoverage(const CPictureScene& scene, const CPictureBuilderParams& params) : scene(scene), params(params)
    {
        // With both flags off there are no collections, and DropCovered leaves the drafts alone.
        if (params.CountWordFragmentsAsText)
            collections.Add(&*scene.Content.WordFragments);
        if (params.CountVertWordFragmentsAsText)
            collections.Add(&*scene.Content.VertWordFragments);
    }

    void DropCovered(CDrafts& drafts) const
    {
        const Vtl::rational maxCoverage(1, 10);
        if (collections.empty())
            return;
        // The first test takes the rectangles as they are, so a place in two of them counts twice:
        // 20000 pixels of rectangles bear at most 2000 of text. The second takes the area as a
        // region. With its default limit of 1 it drops a draft only if the words overlap so much
        // that their areas add up to more than the shape.
        std::erase_if(drafts, [&](const CDraft& draft) {
            return exceeds(draft.Rects, maxCoverage) ||
                   exceeds(GetRegionSRects(*CreateRegionFromSRects(draft.Rects)), params.MaxTextCoverageOfArea);
        });
    }

private:
    bool exceeds(const Vtl::CArray<CSRect>& rects, const Vtl::rational& maxCoverage) const
    {
        long long area = 0, covered = 0;
        for (const CSRect& rect : rects) {
            area += GetArea(rect);
            for (const CWordFragments* words : collections) {
                for (const CWordFragment* word : CollectObjectsInRect(*words, rect)) {
                    // Words inside a drawing belong to the picture and don't count as text that
                    // covers it.
                    if (scene.IsText(*word, params.MaxPictureWordQuality) && !scene.IsInDrawing(word->GetRect()))
                        covered += GetArea(word->GetRect() & rect);
                }
            }
        }
        // The comparison is strict, so a draft without any area isn't dropped.
        return covered > maxCoverage * area;
    }

    const CPictureScene& scene;
    const CPictureBuilderParams& params;
    Vtl::CArray<const CWordFragments*> collections;
};

// Roots, sums and integrals are a few lines high and stand close beside text.
bool isSignInFormula(const CDraft& draft, const CPictureScene& scene, const CPictureBuilderParams& params)
{
    constexpr int maxHeightInLines = 4;
    const int textHeight = scene.GetTextHeight();
    const CSRect rect = GetBoundingRect(draft.Rects);
    if (rect.Height() > maxHeightInLines * textHeight)
        return false;
    return std::ranges::any_of(CollectObjectsInRect(*scene.Content.WordFragments, Inflated(rect, textHeight / 2, 0)),
        [&](const CWordFragment* word) {
            // The word must stick out at the side, as one wholly inside says nothing about the
            // surroundings, and its rows must lie within those of the sign. With a text height of
            // 30, signs up to 120 high are looked at, and words up to 15 beside them.
            return !Contains(rect, word->GetRect()) && Contains(GetRows(rect), GetRows(word->GetRect())) &&
                   scene.IsText(*word, params.MaxPictureWordQuality);
        });
}

// Lines that fall to pieces which hardly are text are rows of things in a picture.
bool holdsText(const CSRect& rect, const CPictureScene& scene, const CPictureBuilderParams& params)
{
    const auto found = scene.GetProtectedLines(rect);
    if (found.empty())
        return false;
    const CLineFragmentsSplitter::CFragments lines(found.begin(), found.end());
    const auto parts = CLineFragmentsSplitter(scene.Content.GetResolution()).Split(lines);
    // Three lines that split into five parts are text as they are. With six parts, one that meets
    // the rectangle must be rated above the limit.
    return parts.Size() < 2 * lines.Size() || std::ranges::any_of(parts, [&](const auto& part) {
        return Intersects(part->GetRect(), rect) &&
               scene.LinesQualities.CalculateLineQuality(*part) > params.TextPartQuality;
    });
}

void uniteOverlappingRects(Vtl::CArray<CSRect>& rects, const CPictureScene& scene, const CPictureBuilderParams& params)
{
    // Going down from the end, an erased rectangle moves only those already dealt with. The inner
    // loop must stop after a union, since index i then no longer means the same rectangle. The
    // grown one is compared with those before it when its own turn comes.
    for (int i = rects.Size() - 1; i > 0; --i) {
        for (int j = i - 1; j >= 0; --j) {
            if (Intersects(rects[i], rects[j]) && !holdsText(rects[i] | rects[j], scene, params)) {
                rects[j] |= rects[i];
                rects.erase(rects.begin() + i);
                break;
            }
        }
    }
}

void fillHoles(Image::IRegion& region, const CPictureObstacles& obstacles, const CPictureBuilderParams& params)
{
    // Without strict obstacles everything enclosed is filled, whatever lies in it. With them, a
    // hole that an obstacle touches stays open, and gaps in rows aren't filled at all.
    if (!params.StrictObstacles) {
        FillHoles(region);
        FillRowGaps(region);
        return;
    }
    Vtl::CArray<CRegionPtr> holes;
    region.GetHoles(holes);
    for (const CRegionPtr& hole : holes) {
        if (!obstacles.Touch(*hole))
            region.UniteWith(*hole);
    }
}

}

CPictureObjects CPictureBuilder::BuildPictures(const CPictureBuilderParams& params) const
{
    const CPictureScene scene(region, *page->GetContent(), lines);
    const CPictureObstacles obstacles(scene, params);
    const CTextCoverage textCoverage(scene, params);

    CDrafts drafts;
    for (const CPictureHypothesis& grown : GrowPictures(scene, obstacles, params))
        drafts.Add({grown.GetRects(), grown.GetXPictures()});
    // Done before the shaping, so that text is measured against what has really grown, and no work
    // goes into drafts that are dropped anyway.
    textCoverage.DropCovered(drafts);
    for (CDraft& draft : drafts) {
        if (params.SnapToFrames)
            SnapToFrame(draft.Rects, scene);
        uniteOverlappingRects(draft.Rects, scene, params);
        const CRegionPtr shape = CreateRegionFromSRects(draft.Rects);
        fillHoles(*shape, obstacles, params);
        draft.Rects = GetRegionSRects(*shape);
    }
    // Frames, unions and filled holes may have brought in words that the first pass didn't see.
    textCoverage.DropCovered(drafts);
    std::erase_if(drafts, [&](const CDraft& draft) { return isSignInFormula(draft, scene, params); });

    // The lines are only lent, so the ones that can't be labels are taken out of a copy.
    CLines labels = lines;
    std::erase_if(labels, [&](const CLineFragment* line) { return !scene.CanBeLabel(*line); });
    CPictureObjects pictures;
    for (const CDraft& draft : drafts) {
        const CRegionPtr shape = CreateRegionFromSRects(draft.Rects);
        // Shaping may have led beyond the region, but the caller is promised pictures inside it. A
        // draft with nothing left there gives no object.
        shape->IntersectWith(region);
        if (shape->IsEmpty())
            continue;
        const auto picture = CPictureDocumentModelObject::Create(shape, page);
        picture->SetBaseQuality(CQuality::BestQuality);
        picture->SetXPictures(draft.XPictures);
        if (params.FetchPictureText) {
            for (const auto& text : CPictureTextFetcher(*shape, page).Fetch(labels, /*isAdditional*/ true))
                picture->AddInnerObject(text);
        }
        // Comes last, after the inner texts are added, since the pictures are handed out up to
        // date.
        picture->Update();
        pictures.Add(picture);
    }
    return pictures;
}

}
