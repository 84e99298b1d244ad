/*
 * Joins rectangles that were found for one thing in a letter, lets them swallow the paragraphs
 * that belong to them, and drops what ends up inside another. All steps work in place on the
 * caller's arrays. Their order matters: merging needs the paragraphs as obstacles, absorbing them
 * makes rectangles grow, and only then can nesting be settled.
 */
#include "BusinessPages/BusinessLetter/BusinessObject.h"

#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

// Only these can be parts of one thing although they were taken for different ones.
bool isWritten(TBusinessObjectKind kind)
{
    using enum TBusinessObjectKind;
    return kind == Signature || kind == Seal || kind == SignatureWithSeal;
}

class CMerger {
public:
    CMerger(const CParagraphs& paragraphs, int lineHeight) : paragraphs(paragraphs), lineHeight(lineHeight) {}

    void Merge(CBusinessObjects& objects) const;

private:
    bool canMerge(const CBusinessObject& a, const CBusinessObject& b) const;
    bool areNear(const CSRect& a, const CSRect& b) const;
    bool areSideBySide(const CSRect& a, const CSRect& b) const;
    bool hasParagraphBetween(const CSRect& a, const CSRect& b) const;

    const CParagraphs& paragraphs;
    const int lineHeight;
};

void merge(CBusinessObject& object, const CBusinessObject& other)
{
    object.Rect |= other.Rect;
    // canMerge lets different kinds through only if both are written, so a mix is a signature with
    // a seal, also when one side already was.
    if (object.Kind != other.Kind)
        object.Kind = TBusinessObjectKind::SignatureWithSeal;
    object.Confidence = CQuality::CombineQualities({{object.Confidence, static_cast<int>(GetArea(object.Rect))},
        {other.Confidence, static_cast<int>(GetArea(other.Rect))}});
}

void CMerger::Merge(CBusinessObjects& objects) const
{
    // A grown rectangle can reach pieces that were compared before, so the rounds go on until one
    // deletes nothing. The -1 forces the first round.
    for (int count = -1; count != objects.Size();) {
        count = objects.Size();
        for (int i = 0; i < objects.Size(); ++i) {
            // Going backwards, a deletion moves only pieces that were already compared with this
            // one, so none is skipped.
            for (int j = objects.Size() - 1; j > i; --j) {
                if (canMerge(objects[i], objects[j])) {
                    merge(objects[i], objects[j]);
                    objects.DeleteAt(j);
                }
            }
        }
    }
}

bool CMerger::canMerge(const CBusinessObject& a, const CBusinessObject& b) const
{
    if (a.Kind != b.Kind && !(isWritten(a.Kind) && isWritten(b.Kind)))
        return false;
    const long long smallerArea = std::min(GetArea(a.Rect), GetArea(b.Rect));
    // The smaller area counts: of 1000 and 9000, more than 400 must be shared. A paragraph in
    // between doesn't matter then.
    if (GetArea(a.Rect & b.Rect) > smallerArea * 40 / 100)
        return true;
    return (areNear(a.Rect, b.Rect) || areSideBySide(a.Rect, b.Rect)) && !hasParagraphBetween(a.Rect, b.Rect);
}

bool CMerger::areNear(const CSRect& a, const CSRect& b) const
{
    return Intersects(Inflated(a, 0, lineHeight), b) || Intersects(Inflated(a, lineHeight, 0), b);
}

bool CMerger::areSideBySide(const CSRect& a, const CSRect& b) const
{
    const int minOverlap = std::min(a.Height(), b.Height()) / 2;
    // Low pieces bridge a gap as wide as their mean height, tall ones at most three lines: with a
    // line height of 30, heights of 40 and 60 allow 50 pixels, 100 and 140 allow 90.
    const int maxGap = std::min(3 * lineHeight, (a.Height() + b.Height()) / 2);
    return Intersects(Inflated(a, maxGap, -minOverlap), b);
}

bool CMerger::hasParagraphBetween(const CSRect& a, const CSRect& b) const
{
    // With a line height of 30 an obstacle must cover more than 9000 pixels. A paragraph that
    // touches either piece is none.
    const long long maxArea = 10LL * lineHeight * lineHeight;
    return std::ranges::any_of(paragraphs, [&](const auto& paragraph) {
        const CSRect& rect = paragraph->GetRect();
        return GetArea(rect) > maxArea && Intersects(a | b, rect) && !Intersects(a, rect) && !Intersects(b, rect);
    });
}

// High words are drawings rather than text: they count no more than usual ones.
CQuality rateWords(const CParagraphDocumentModelObject& paragraph, int lineHeight)
{
    Vtl::CArray<CQualityPerPiece> words;
    for (const auto& line : paragraph.GetLines()) {
        for (const auto& word : line->GetFragments()) {
            const CSRect& rect = word->GetRect();
            words.Add({word->TextQuality, rect.Width() * std::min(rect.Height(), lineHeight)});
        }
    }
    return CQuality::CombineQualities(words);
}

// Handwriting that was read as text, text within a seal, and whatever is written in a letterhead.
bool isPart(const CParagraphDocumentModelObject& paragraph, const CBusinessObject& object, int lineHeight)
{
    constexpr CQuality maxWeakQuality(896);
    const CSRect& rect = paragraph.GetRect();
    const long long common = GetArea(object.Rect & rect);
    if (object.Kind == TBusinessObjectKind::Requisites && 2 * common > GetArea(rect))
        return true;
    const bool isOnObject = 4 * common > 3 * GetArea(rect);
    // The object must also span over two thirds of the paragraph's rows, else a small seal could
    // take in a tall text around it.
    const bool coversObject =
        4 * common > 3 * GetArea(object.Rect) && 3 * GetVertOverlap(object.Rect, rect) > 2 * rect.Height();
    return (isOnObject || coversObject) && rateWords(paragraph, lineHeight) <= maxWeakQuality;
}

void absorbParagraphs(CBusinessObjects& objects, CParagraphs& paragraphs, int lineHeight)
{
    for (CBusinessObject& object : objects) {
        // Each paragraph taken in enlarges the rectangle for those still to come; those already
        // passed aren't tried again for this object. Going backwards keeps the indices valid after
        // a deletion.
        for (int i = paragraphs.Size() - 1; i >= 0; --i) {
            if (isPart(*paragraphs[i], object, lineHeight)) {
                object.Rect |= paragraphs[i]->GetRect();
                paragraphs.DeleteAt(i);
            }
        }
    }
}

// Of equal ones the last stays.
void removeNestedObjects(CBusinessObjects& objects)
{
    // Reversing before the stable sort puts the later of two equal areas first. As larger ones
    // come first, one pass finds all nesting. Kinds aren't compared: a seal within requisites goes
    // too.
    std::ranges::reverse(objects);
    std::ranges::stable_sort(
        objects, std::greater(), [](const CBusinessObject& object) { return GetArea(object.Rect); });
    CBusinessObjects outer;
    for (CBusinessObject& object : objects) {
        if (std::ranges::none_of(outer, [&](const auto& other) { return Contains(other.Rect, object.Rect); }))
            outer.Add(std::move(object));
    }
    objects = std::move(outer);
}

}

long long GetUnitedArea(const CBusinessObjects& objects)
{
    Vtl::CArray<CSRect> rects;
    for (const CBusinessObject& object : objects)
        rects.Add(object.Rect);
    return CreateRegionFromSRects(rects)->GetArea();
}

void ConsolidateBusinessObjects(CBusinessObjects& objects, CParagraphs& paragraphs, int lineHeight)
{
    CMerger(paragraphs, lineHeight).Merge(objects);
    absorbParagraphs(objects, paragraphs, lineHeight);
    removeNestedObjects(objects);
}

}
