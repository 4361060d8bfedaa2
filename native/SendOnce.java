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
 * When a connection breaks, the phone's HTTP client repeats the request by itself, although the
 * service may have acted: a post would go out twice. It never repeats a body that it can read only
 * once, so here each one says that of itself. The app looks before it repeats.
 */
public final class SendOnce {
  public static void install() {
    // Without a cache: clients are made for several modules, which must not share its folder.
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
