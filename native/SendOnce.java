package app.razude;

import com.facebook.react.modules.network.OkHttpClientProvider;
import java.io.IOException;
import okhttp3.Interceptor;
import okhttp3.MediaType;
import okhttp3.Request;
import okhttp3.RequestBody;
import okhttp3.Response;
import okio.BufferedSink;

/**
 * Switches off the automatic retry of Android's HTTP client (OkHttp). After a broken connection it
 * would send a request again although the service may have received it, and publish a post twice. It
 * never retries a body that is marked as "one shot". The app has its own retry, which first checks
 * whether the request took effect.
 */
public final class SendOnce {
  public static void install() {
    // Without a cache, because several modules create clients, which must not share a cache folder.
    OkHttpClientProvider.setOkHttpClientFactory(
        () -> OkHttpClientProvider.createClientBuilder().addInterceptor(SendOnce::send).build());
  }

  private static Response send(Interceptor.Chain chain) throws IOException {
    Request request = chain.request();
    RequestBody body = request.body();
    if (body == null) return chain.proceed(request);
    return chain.proceed(request.newBuilder().method(request.method(), once(body)).build());
  }

  private static RequestBody once(RequestBody body) {
    return new RequestBody() {
      @Override
      public boolean isOneShot() {
        return true;
      }

      @Override
      public MediaType contentType() {
        return body.contentType();
      }

      @Override
      public long contentLength() throws IOException {
        return body.contentLength();
      }

      @Override
      public void writeTo(BufferedSink sink) throws IOException {
        body.writeTo(sink);
      }
    };
  }

  private SendOnce() {}
}
