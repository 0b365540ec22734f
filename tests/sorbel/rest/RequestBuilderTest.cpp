/*
 * Reads one configuration into a model and checks the requests that are built from it. Values come
 * from two sides, the caller's data and a source named "session", and end up in the path, the
 * headers, the variables or the body, as the endpoint's request_vars say. The model logs what it
 * can do without and throws for what it can't, so the tests look at both the log and the
 * exceptions.
 */
#include "sorbel/rest/RequestBuilder.h"

#include "platform/files/Xml.h"
#include "sorbel/LogRecorder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;
using testing::Pair;

namespace {

// Holds its edge cases on purpose: a host that contains the placeholder game_id, two endpoints
// named "save", yes and no written in several ways, and an endpoint whose server, timeout and
// retry can't be understood.
constexpr const char* configuration = R"(<!DOCTYPE rest SYSTEM "rest.dtd">
<rest>
  <environments>
    <env id="other"><server url="https://other/"/></env>
    <env id="dev">
      <server url="https://game_id.example/"/>
      <server id="orx" url="https://orx.example"/>
    </env>
  </environments>
  <common_request_vars>
    <request_var id="sessionToken" maps_to="x-session" http_header_var="true" source="session"/>
  </common_request_vars>
  <endpoints env="dev">
    <endpoint id="signIn" server="orx" url="/rest/token/game_id/" method="GET" use_common_vars="false">
      <request_vars>
        <request_var id="accessToken" maps_to="token" map_var_to_url="true" source="session"/>
        <request_var id="gameId" maps_to="game_id" map_var_to_url="true"/>
      </request_vars>
    </endpoint>
    <endpoint id="search" url="rest/search" use_common_vars="YES">
      <request_vars>
        <request_var id="sessionToken" maps_to="late"/>
        <request_var id="secret" optional="On" source="session"/>
        <request_var id="level" maps_to="l" source="session"/>
        <request_var id="word" source="session"/>
      </request_vars>
    </endpoint>
    <endpoint id="save" url="rest/save" method="POST" payload="body" payloadType="x/y" use_common_vars="true">
      <request_vars><request_var id="changes" maps_to="body"/><request_var id="extra"/></request_vars>
    </endpoint>
    <endpoint id="save" url="rest/second"/>
    <endpoint id="lost" server="nowhere" url="rest/lost" timeout="soon" retry="y"/>
  </endpoints>
</rest>)";

class RequestBuilderTest : public testing::Test {
protected:
    // The id must be one of the configuration, since the endpoint is dereferenced unchecked. The
    // result is empty when a required value is missing.
    std::optional<HttpRequest> build(const char* id, std::initializer_list<Record::Entry> data,
                                     std::initializer_list<Record::Entry> session = {}) {
        return buildRequest(*model.endpoint(id), Record(data), {{"session", record(session)}});
    }

    // Declared before the model, whose construction already logs a line that a test expects.
    LogRecorder log;
    const pugi::xml_document document = parseXml(configuration);
    const RESTServiceModel model{document.document_element()};
};

} // namespace

TEST_F(RequestBuilderTest, ReadsTheEndpoints) {
    EXPECT_EQ(model.gameServerUrl(), "https://game_id.example/");
    // The first "save" stays and the second is logged and dropped.
    EXPECT_EQ(model.endpoint("save")->url(), "https://game_id.example/rest/save");
    EXPECT_THAT(log.lines, ElementsAre("configure: Error setting endpoint: save"));
    // An unknown server leaves the address without a host, "soon" becomes 0 and "y" counts as no.
    const RESTServiceEndpoint& lost = *model.endpoint("lost");
    EXPECT_EQ(fmt::format("{} {} {} {}", lost.url(), lost.method, lost.timeout, lost.isRetried),
              "rest/lost GET 0 false");
    EXPECT_EQ(model.endpoint("search")->timeout, 10);
    EXPECT_EQ(model.endpoint("Search"), nullptr);

    // In turn: no url, an unknown parser, and an answer type that isn't known.
    for (const char* fault :
         {R"(<endpoint id="x"/>)", R"(<endpoint url="x"><parser responseParserClass="X"/></endpoint>)",
          R"(<endpoint url="x"><parser responseParserClass="ProtobufResponseParser"
                                 responseTypeClass="Unknown"/></endpoint>)"})
        EXPECT_THROW(
            RESTServiceModel(parseXml(fmt::format("<rest><endpoints>{}</endpoints></rest>", fault)).document_element()),
            std::exception)
            << fault;
}

TEST_F(RequestBuilderTest, PutsValuesIntoThePathOnly) {
    const auto urlFor = [&](const char* token) {
        return build("signIn", {{"gameId", "brisnel"}}, {{"accessToken", token}})->url;
    };
    EXPECT_EQ(urlFor("abc"), "https://orx.example/rest/abc/brisnel/");
    // A value that looks like a placeholder isn't replaced again by the next variable, and the
    // game_id in a host stays as it is.
    EXPECT_EQ(urlFor("game_id"), "https://orx.example/rest/game_id/brisnel/");
    EXPECT_EQ(urlFor("a/../b?c#d é"), "https://orx.example/rest/a%2F..%2Fb%3Fc%23d%20%C3%A9/brisnel/");
    // Dots are left alone within a longer value, as above, but a value of nothing but two dots
    // would be a step up in the path.
    EXPECT_EQ(urlFor(".."), "https://orx.example/rest/%2E%2E/brisnel/");
}

TEST_F(RequestBuilderTest, PrefersTheCallersValues) {
    const auto request =
        build("search", {{"secret", "unused"}, {"level", 7}, {"word", ""}}, {{"level", 3}, {"sessionToken", "s"}});
    // The common sessionToken goes into the header, and the endpoint's own mapping of it to "late"
    // doesn't show up.
    EXPECT_THAT(request->headers, ElementsAre(Pair("x-session", "s")));
    // The caller's level 7 wins over the session's 3, and the caller's empty word counts as a
    // value. The optional secret stays out, although the caller gives one.
    EXPECT_THAT(request->variables, ElementsAre(Pair("l", "7"), Pair("word", "")));

    // A source's empty text is no value.
    log.lines.clear();
    EXPECT_FALSE(build("search", {}, {{"level", ""}}));
    EXPECT_THAT(log.lines,
                ElementsAre("Validate: Service Request Validation Failed: missing required request variable: "
                            "level, word"));
}

TEST_F(RequestBuilderTest, SendsAPayloadAlone) {
    const auto request = build("save", {{"changes", "\x01\x02"}, {"extra", "e"}}, {{"sessionToken", "s"}});
    EXPECT_EQ(request->body, "\x01\x02");
    EXPECT_EQ(request->contentType, "x/y");
    EXPECT_TRUE(request->variables.empty());
    // A payload without a value doesn't stop the request: the body is just empty.
    EXPECT_EQ(build("save", {})->body, "");
}
