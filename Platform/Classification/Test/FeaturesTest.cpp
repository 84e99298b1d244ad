#include "Platform/Classification/Test/MakeFeatures.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <optional>

using namespace Velmora;

namespace {

struct CBox {
    double Width, Height;
    double Area() const { return Width * Height; }
};

const CFeatureRow<double, CBox> boxRows[] = {
    {"Width", [](const CBox& box) { return box.Width; }, "In pixels"},
    {"Area", &CBox::Area},
};
const CFeatureRow<char, CBox> voteRows[] = {
    {"IsWide", [](const CBox& box) { return static_cast<char>(box.Width > box.Height ? 100 : -100); }},
};

}

TEST(Features, AreCalculatedByNameWhileTheirTableIsRegistered)
{
    std::optional<CFeaturesRegistration<double, CBox>> registration(std::in_place, "Box", boxRows);
    // Names that begin alike, or lie beside the group in the map, belong to other groups.
    const CFeaturesRegistration others("BoxVotes", voteRows), votes("Votes", voteRows);
    const CFeaturesSet set = CFeaturesSet::GetGroup(u"Box");
    EXPECT_TRUE(set == MakeSet({u"Box::Area", u"Box::Width"}));
    EXPECT_EQ(set.GetFeatureInfo(1).GetDescription(), u"In pixels");
    EXPECT_EQ(ValuesOf(CalculateFeaturesOfSet<double>(CBox{3, 5}, set)), (Vtl::CArray<double>{15, 3}));

    registration.reset();
    EXPECT_EQ(CFeaturesSet::GetGroup(u"Box").Size(), 0);
    EXPECT_EQ(ThrownError([&] { CalculateFeaturesOfSet<double>(CBox{3, 5}, set); }), "InternalError");

    // The module is loaded anew.
    registration.emplace("Box", boxRows);
    EXPECT_EQ(ValuesOf(CalculateFeaturesOfSet<double>(CBox{2, 2}, set)), (Vtl::CArray<double>{4, 2}));
}

TEST(Features, ATableOfAnotherKindOrClassIsRefused)
{
    const CFeaturesRegistration registration("Votes", voteRows);
    const CFeaturesSet set = CFeaturesSet::GetGroup(u"Votes");
    EXPECT_EQ(set.GetFeatureInfo(0).GetValueKind(), CFeatureInfo::VK_Char);
    EXPECT_EQ(ValuesOf(CalculateFeaturesOfSet<char>(CBox{3, 5}, set)), Vtl::CArray<double>{-100});
    EXPECT_EQ(ThrownError([&] { CalculateFeaturesOfSet<double>(CBox{3, 5}, set); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { CalculateFeaturesOfSet<char>(3, set); }), "InternalError");
}

TEST(Features, SubsetsGoByName)
{
    const CObjectFeatures all = MakeFeatures({{u"A", 1}, {u"B", 2}, {u"C", 3}});
    EXPECT_EQ(ValuesOf(all.GetSubset(MakeSet({u"C", u"A"}))), (Vtl::CArray<double>{3, 1}));
    EXPECT_EQ(ValuesOf(all.GetSubset({})), (Vtl::CArray<double>{1, 2, 3}));
    EXPECT_EQ(ThrownError([&] { all.GetSubset(MakeSet({u"A", u"b"})); }), "InternalError");
}

TEST(Features, CopiedSetsAreValues)
{
    const CFeaturesSet one = MakeSet({u"A"});
    CFeaturesSet two = one;
    two.Add(u"B");
    EXPECT_EQ(one.Size(), 1);
    EXPECT_EQ(two.Size(), 2);
    EXPECT_FALSE(one == two);
    EXPECT_TRUE(CFeaturesSet() == MakeSet({}));
}

TEST(Features, ValuesAreCreatedByNameAndAsManyAsTheSet)
{
    const auto values = Vtl::CreateObject<ISimpleFeaturesValues<char>>(u"Velmora.CharSimpleFeaturesValues");
    values->SetSize(2);
    values->SetValue(0, -100);
    EXPECT_EQ(ValuesOf(CObjectFeatures(values, MakeSet({u"A", u"B"}))), (Vtl::CArray<double>{-100, 0}));
    EXPECT_EQ(ThrownError([&] { CObjectFeatures(values, MakeSet({u"A"})); }), "InternalError");
    Vtl::CreateObject<ISimpleFeaturesValues<double>>(u"Velmora.DoubleSimpleFeaturesValues");
}
